import { request } from '@/api/mallClient'
import { msg } from '@/domain/mallTools'
import { removeStorage } from '@/platform/storage'
import { rememberMallSession, sessionEpoch, useMallStore, useRootStore } from '@/store'
import type { MallTokens, MallUserCenter } from '@/types'

/** Opens a mall session for the app's token. True when it is open, nothing when the member isn't logged in to the app. */
export async function memberLogin(showMessages = false): Promise<boolean | undefined> {
  const { vuex_token: token } = useRootStore()
  if (!token) return undefined
  const epoch = sessionEpoch()
  const answer = await request<MallTokens>({
    url: `v3/member/front/login/tuqi/login?token=${encodeURIComponent(token)}`,
    method: 'POST',
    withoutToken: true,
  })
  if (epoch !== sessionEpoch()) return false
  if (answer.state === 200 && answer.data) {
    useMallStore().memberLogin(answer.data)
    return true
  }
  if (showMessages) msg(answer.msg || '登录失败')
  return false
}

/** Loads the member centre, in whose place the guest's cart goes. */
export async function saveUserInfo(showMessages = false): Promise<boolean> {
  removeStorage('cart_list')
  const sameSession = rememberMallSession()
  const [member, info] = await Promise.all([
    request<MallUserCenter>({ url: 'v3/member/front/member/memberInfo' }),
    request<MallUserCenter>({ url: 'v3/member/front/member/getInfo' }),
  ])
  if (!sameSession()) return false
  const failed = [member, info].find(({ state }) => state !== 200)
  if (!failed) useMallStore().setUserCenterData({ ...member.data, ...info.data })
  else if (showMessages) msg(failed.msg)
  return !failed
}
