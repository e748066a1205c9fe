import { reopenMallSession } from '@/api/mallClient'
import { getCartNum, memberLogin, saveUserInfo } from '@/domain/mallSession'
import { log4js } from '@/platform/log4js'
import { toast } from '@/platform/feedback'
import { forgetBelongings } from '@/platform/storage'
import type { Pass } from '@/runtime'
import {
  beginSessionEpoch,
  readRecord,
  renewSessionEpoch,
  sessionEpoch,
  setStore,
  useMallStore,
  useRootStore,
} from '@/store'
import { lookUp } from '@/utils/failures'
import { within } from '@/utils/time'
import { forgetMember, isUserLoginOk, jumpLogin, leaveMembersPage, ownerOf, refreshMember, setMember } from './member'

const MALL_PATIENCE = 5000

/** Logs the member in to the mall. If the mall refuses, finds out whether their session with the app has ended. */
async function enterMall(): Promise<boolean | undefined> {
  const isOpen = await memberLogin()
  if (isOpen === false) await refreshMember().catch(() => {})
  return isOpen
}

reopenMallSession(enterMall)

async function openSession(): Promise<void> {
  const mall = useMallStore()
  // Until the mall sends new tokens, the app uses those that the phone has stored.
  if (mall.userInfo.member_access_token) mall.hasLogin = true
  try {
    await enterMall()
    if (!mall.hasLogin) return
    await saveUserInfo()
    await getCartNum()
  } catch (error) {
    log4js.error(error, '商城登录异常')
  }
}

let opening: { epoch: number; done: Promise<void> } | undefined

/** Logs in to the mall. If that fails, the member stays logged in to the app. Simultaneous calls share one login. */
export function openMallSession(): Promise<void> {
  const epoch = sessionEpoch()
  if (opening?.epoch === epoch) return opening.done
  const current = { epoch, done: openSession().finally(() => opening === current && (opening = undefined)) }
  opening = current
  return current.done
}

/**
 * Whether the mall knows the member. If the mall session is missing, this function opens it first, or waits if it is
 * being opened. The session can be missing after a reload, or when the mall didn't answer at the login.
 */
export async function isMallMember(): Promise<boolean> {
  const mall = useMallStore()
  if (!mall.hasLogin && useRootStore().vuex_token) await openMallSession()
  return mall.hasLogin
}

const NO_MALL = '商城登录失败，请稍后再试'

/** Called before loading data that the mall gives only to members. Rejects when the mall doesn't know the member. */
export async function asMallMember(): Promise<void> {
  if (!(await isMallMember())) throw { msg: NO_MALL }
}

/**
 * Whether the mall knows the member. If nobody is logged in, opens the login. If the login to the mall has failed,
 * tells the member so. If `pass` has expired, for example because the member has left the page, only gives false.
 */
export async function needMallMember(pass: Pass = () => true): Promise<boolean> {
  if (await isMallMember()) return pass()
  const isMember = await isUserLoginOk()
  if (!pass()) return false
  if (isMember) toast(NO_MALL)
  else jumpLogin()
  return false
}

function replaceSession(token: string): void {
  beginSessionEpoch()
  // Only if somebody was logged in: a visitor who logs in keeps what they chose before.
  if (useRootStore().vuex_token) forgetMember()
  setMember({})
  setStore('vuex_token', token)
}

/** Starts the session of another token. The present member is logged out of the app and the mall. */
export function adoptToken(token: string): void {
  if (token !== useRootStore().vuex_token) replaceSession(token)
}

/** Goes on with the session of the present member under another token. */
export function renewToken(token: string): void {
  renewSessionEpoch()
  setStore('vuex_token', token)
}

/**
 * Starts the session after a login. Rejects if the back end doesn't say whose the token is: a member who was already
 * logged in stays logged in, while a visitor goes on with the new token. `asked`: the `sessionEpoch` when the login was
 * sent. If somebody has logged in or out since then, the new token is dropped.
 */
export async function logIn(token: string, asked = sessionEpoch()): Promise<void> {
  const owner = lookUp(() => ownerOf(token))
  if (useRootStore().vuex_user.id) await owner
  if (asked !== sessionEpoch())
    return owner.then(
      () => {},
      () => {},
    )
  replaceSession(token)
  const epoch = sessionEpoch()
  const known = owner.then(member => epoch === sessionEpoch() && setMember(member))
  await Promise.all([known, within(MALL_PATIENCE, openMallSession(), () => {})])
}

/**
 * Whether the app should still use the answer to a login. It shouldn't if somebody has logged in or out since the login
 * was sent (`asked` is the `sessionEpoch` of that time), or if a member who was already logged in has left the page.
 */
export const isLoginWanted = (asked: number, isHere: () => boolean): boolean =>
  asked === sessionEpoch() && (isHere() || !useRootStore().vuex_user.id)

/** Ends the session on this phone. */
export function logOut(): Promise<void> {
  replaceSession('')
  forgetBelongings('clerk')
  return leaveMembersPage()
}

/** Follows a login or logout in another tab. The tabs share one storage, and would otherwise mix two members up. */
export function followOtherTabs(): void {
  function follow() {
    const { vuex_token: token = '', vuex_user: { id } = {} } = readRecord()
    const root = useRootStore()
    if (token === root.vuex_token) return
    if (id && id === root.vuex_user.id) return renewToken(token)
    // Another reload on top of one that has begun can crash the page.
    removeEventListener('storage', follow)
    location.reload()
  }
  addEventListener('storage', follow)
}
