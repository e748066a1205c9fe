import { wxLogin } from '@/api/shopApi'
import { logIn, needMember } from '@/domain/session'
import { toast } from '@/platform/feedback'
import { handOff } from '@/platform/handOff'
import { appTomini } from '@/platform/outside'
import { wechatLoginCode } from '@/platform/payment'
import { setStorage } from '@/platform/storage'
import { knowsWechatUser } from '@/platform/wechat'
import { pageUrl, relaunch, useIsHere, usePage } from '@/runtime'
import { miniPrograms } from '@/settings'
import { useRootStore } from '@/store'
import type { PointsMember } from '@/types'
import { lookUp } from '@/utils/failures'
import { num } from '@/utils/values'

/** What the registration page needs. It never stands in an address, since a link could bring somebody else's token. */
interface Registration {
  token: string
  openid: string
  /** The address of the page that needs the account. The member returns there afterwards. */
  page: string
}
const handed = handOff<Registration>('pointsRegistration')
export const takeRegistration = handed.take

const NO_ACCOUNT = 5054

/** Logs the member in with the token that the points shop has given. */
export async function enterShop(token: string): Promise<void> {
  const root = useRootStore()
  await logIn(token).catch(error => {
    if (root.vuex_token !== token) throw error
    console.error('获取用户信息失败:', error)
  })
  // The shop's systems read the token from the storage. The app deletes it from there when the session ends.
  if (root.vuex_token === token) setStorage('token', token)
}

/**
 * Gives a function that tells whether the member has a points shop account (`find` loads it). The function sends a
 * visitor to the login, and a member without an account to the registration, which leads back to this page.
 */
export function useShopAccount(find: () => Promise<PointsMember | undefined>): () => Promise<boolean> {
  const { route, query } = usePage()
  const isHere = useIsHere()

  async function logInByWechat() {
    const page = pageUrl(route, query)
    const wechat = await wechatLoginCode().catch(() => Promise.reject({ msg: '微信登录失败，请重试' }))
    const { success, code, msg, token, openid } = await wxLogin({ code: wechat })
    if (success && token) {
      await enterShop(token)
      if (isHere()) await relaunch(page)
      return
    }
    if (num(code) !== NO_ACCOUNT || !token || !openid) throw { msg }
    toast(msg)
    handed.put({ token, openid, page })
    if (isHere()) await relaunch(pageUrl('pagesShop/login/index'))
  }

  /** Opens the operator's mini program, where the member can open an account. Afterwards, `find` finds the account. */
  async function joinInWechat() {
    await appTomini({
      appid: miniPrograms.own,
      text: `即将打开【${miniPrograms.ownName}】小程序开通积分商城账户`,
      path: 'pagesShop/home/index',
      version: 'release',
      mayOpen: isHere,
    }).catch(failure => failure && Promise.reject(failure))
  }

  return async () => {
    if (!(await needMember())) return false
    if ((await lookUp(find))?.id) return true
    await (knowsWechatUser ? logInByWechat() : joinInWechat())
    return false
  }
}
