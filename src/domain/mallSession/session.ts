import { toldAnswer } from '@/api/answers'
import { getMallMember, getMallMemberInfo, logInToMall } from '@/api/mallApi'
import { msg } from '@/domain/mallTools'
import { removeStorage } from '@/platform/storage'
import { rememberMallSession, sessionEpoch, useMallStore, useRootStore } from '@/store'
import { lookUp } from '@/utils/failures'

/**
 * Opens a mall session for the app's token. True when it is open, and nothing for a visitor. False when the mall
 * refuses, or when somebody has logged in or out meanwhile.
 */
export async function memberLogin(showMessages = false): Promise<boolean | undefined> {
  const { vuex_token: token } = useRootStore()
  if (!token) return undefined
  const epoch = sessionEpoch()
  const answer = toldAnswer(await lookUp(() => logInToMall({}, { token })))
  if (epoch !== sessionEpoch()) return false
  if (answer.state === 200 && answer.data?.access_token) {
    useMallStore().memberLogin(answer.data)
    return true
  }
  if (showMessages) msg(answer.msg || '登录失败')
  return false
}

/** Loads the mall's records of the member, and then removes the cart that the phone has kept for a guest. */
export async function saveUserInfo(showMessages = false): Promise<boolean> {
  const sameSession = rememberMallSession()
  const [member, info] = await Promise.all([getMallMember(), getMallMemberInfo()])
  if (!sameSession()) return false
  const failed = [member, info].find(({ state }) => state !== 200)
  if (failed) {
    if (showMessages) msg(failed.msg)
    return false
  }
  useMallStore().setUserCenterData({ ...member.data, ...info.data })
  removeStorage('cart_list')
  return true
}
