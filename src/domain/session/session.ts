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

/**
 * Logs the member in to the mall. If the mall refuses, their session with the app may have ended unnoticed: then their
 * record is loaded anew, which finds that out.
 */
async function enterMall(): Promise<boolean | undefined> {
  const isOpen = await memberLogin()
  if (isOpen === false) await refreshMember().catch(() => {})
  return isOpen
}

reopenMallSession(enterMall)

async function openSession(): Promise<void> {
  const mall = useMallStore()
  // The tokens that the phone has kept serve until new ones have come.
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

/** Opens the mall's session. If that fails, the app's own session stays. Calls at the same time share one try. */
export function openMallSession(): Promise<void> {
  const epoch = sessionEpoch()
  if (opening?.epoch === epoch) return opening.done
  const current = { epoch, done: openSession().finally(() => opening === current && (opening = undefined)) }
  opening = current
  return current.done
}

/**
 * Whether the mall knows the member. If there is no session with the mall yet, it opens one first, or waits for the one
 * that is being opened. There may be none after a reload, or when the mall didn't answer at the login.
 */
export async function isMallMember(): Promise<boolean> {
  const mall = useMallStore()
  if (!mall.hasLogin && useRootStore().vuex_token) await openMallSession()
  return mall.hasLogin
}

const NO_MALL = '商城登录失败，请稍后再试'

/** Called before loading what the mall only tells members. Rejects when the mall doesn't know the member. */
export async function asMallMember(): Promise<void> {
  if (!(await isMallMember())) throw { msg: NO_MALL }
}

/**
 * True for a member whom the mall knows. A visitor is sent to the login; a member whose login to the mall has failed is
 * told so. `pass`: that of the tap, if the caller opens a page afterwards; once it has expired, the result is false.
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
  // Only if somebody was logged in: visitors keep what they have chosen when they log in.
  if (useRootStore().vuex_token) forgetMember()
  setMember({})
  setStore('vuex_token', token)
}

/** Puts another session in place of the present one, whose member and mall session end with it. */
export function adoptToken(token: string): void {
  if (token !== useRootStore().vuex_token) replaceSession(token)
}

/** Goes on with the session of the present member under another token. */
export function renewToken(token: string): void {
  renewSessionEpoch()
  setStore('vuex_token', token)
}

/**
 * Begins the session of a fresh login. If the mall doesn't answer within five seconds, the login goes on without it. If
 * the back end doesn't tell whose the token is, this rejects: a member who was logged in stays so, while a visitor goes
 * on with the new token. `asked`: the session epoch when the login was sent. If somebody has logged in or out since,
 * the token is dropped.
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
 * Whether the answer to a login still counts. It doesn't if somebody has logged in or out since it was `asked` for, or
 * if a member who was logged in already has left the page.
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
