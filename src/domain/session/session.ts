import { getCartNum, memberLogin, saveUserInfo } from '@/domain/mallSession'
import { log4js } from '@/platform/log4js'
import { beginSessionEpoch, setStore, useMallStore, useRootStore } from '@/store'
import { within } from '@/utils/time'
import { leaveMembersPage, refreshMember, setMember } from './member'

const MALL_PATIENCE = 5000

/** Opens the mall's session for the app's token; a failure leaves the app's own session alone. */
export async function openMallSession(): Promise<void> {
  const mall = useMallStore()
  if (!useRootStore().vuex_token && !mall.userInfo.member_access_token) return
  try {
    mall.hasLogin = true
    await memberLogin()
    await saveUserInfo()
    await getCartNum()
  } catch (error) {
    log4js.info(error, 'app loign')
    console.error('获取用户信息失败:', error)
  }
}

function replaceSession(token: string): void {
  beginSessionEpoch()
  setMember({})
  setStore('vuex_vcard', {})
  setStore('vuex_token', token)
}

/** Puts another session in place of the present one, whose member and mall session end with it. */
export function adoptToken(token: string): void {
  if (token !== useRootStore().vuex_token) replaceSession(token)
}

async function logInToMall(): Promise<void> {
  try {
    if (!(await memberLogin())) return
    await saveUserInfo()
    await getCartNum()
  } catch (error) {
    log4js.error(error, '商城登录异常')
  }
}

/** Begins the session of a fresh login. It stands without the mall; only a member query without answer rejects. */
export async function logIn(token: string): Promise<void> {
  replaceSession(token)
  await Promise.all([refreshMember(), within(MALL_PATIENCE, logInToMall(), () => {})])
}

/** Ends the session on this phone. */
export function logOut(): Promise<void> {
  replaceSession('')
  return leaveMembersPage()
}
