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

/** The mall turns members away whose session with the app has ended, which nobody else may have noticed. */
async function enterMall(): Promise<boolean | undefined> {
  const isOpen = await memberLogin()
  if (isOpen === false) await refreshMember().catch(() => {})
  return isOpen
}

reopenMallSession(enterMall)

async function openSession(): Promise<void> {
  const mall = useMallStore()
  // The tokens of the last time serve until new ones have come.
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

/** Opens the mall's session for the app's token; a failure leaves the app's own session alone. All who ask share it. */
export function openMallSession(): Promise<void> {
  const epoch = sessionEpoch()
  if (opening?.epoch === epoch) return opening.done
  const current = { epoch, done: openSession().finally(() => opening === current && (opening = undefined)) }
  opening = current
  return current.done
}

/**
 * Whether the mall knows the member. A session that is still on its way is waited for, and one that is missing opened:
 * after a reload or a login whose answer got lost there is none yet.
 */
export async function isMallMember(): Promise<boolean> {
  const mall = useMallStore()
  if (!mall.hasLogin && useRootStore().vuex_token) await openMallSession()
  return mall.hasLogin
}

const NO_MALL = '商城登录失败，请稍后再试'

/** For what loads on a page of members: rejects where the mall can't be asked who they are. */
export async function asMallMember(): Promise<void> {
  if (!(await isMallMember())) throw { msg: NO_MALL }
}

/**
 * Lets members go on and sends visitors to the login; says so where the mall can't be asked who it is. What opens a page
 * hands on the `pass` of its tap: once that has expired, nobody goes on.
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
  // What a visitor has chosen is still theirs after the login.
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
 * Begins the session of a fresh login. It stands without the mall, and fails where nobody says whose it is: then it takes
 * the place of no other member's. A login that was `asked` for before another one is over.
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

/** Whether the answer to a login still counts: nobody else has logged in since, nor has a member gone on without it. */
export const isLoginWanted = (asked: number, isHere: () => boolean): boolean =>
  asked === sessionEpoch() && (isHere() || !useRootStore().vuex_user.id)

/** Ends the session on this phone. */
export function logOut(): Promise<void> {
  replaceSession('')
  forgetBelongings('clerk')
  return leaveMembersPage()
}

/** Follows a login or logout in another tab: the tabs of a browser share what is kept, and would mix two members up. */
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
