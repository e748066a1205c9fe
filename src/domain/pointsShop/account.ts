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

/** What a member needs to open an account with the shop. It never stands in an address, where anybody could put theirs. */
interface Registration {
  token: string
  openid: string
  /** Where the member wanted one, and will have it. */
  page: string
}
const handed = handOff<Registration>('pointsRegistration')
export const takeRegistration = handed.take

const NO_ACCOUNT = 5054

/** Begins the session that the shop has given. */
export async function enterShop(token: string): Promise<void> {
  const root = useRootStore()
  await logIn(token).catch(error => {
    if (root.vuex_token !== token) throw error
    console.error('获取用户信息失败:', error)
  })
  // Where the systems of the shop look for it; it ends with the session.
  if (root.vuex_token === token) setStorage('token', token)
}

/**
 * Gives a function that tells whether the member has an account with the shop, as `find` knows them. Visitors are sent to
 * the login, and whoever has no account to the registration, both of which lead back to this page.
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

  /** The shop's own mini program opens the account there, and the next question finds it. */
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
