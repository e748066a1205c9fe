import { getUserInfo } from '@/api/appApi'
import type { RequestOptions } from '@/api/client'
import { forgetBelongings, getStorage, setStorage } from '@/platform/storage'
import { jump, pageUrl, redirect, renewPages, topPage, type Page } from '@/runtime'
import { endSession, sessionEpoch, setStore, useCommonStore, useMallStore, useRootStore } from '@/store'
import type { MemberInfo } from '@/types'
import { appEvents } from '@/utils/events'
import { isRecord } from '@/utils/values'
import { forgetInvitation, keepInvitation, tellInvitation } from './invitation'

const isMember = (data: unknown): data is MemberInfo => isRecord(data) && !!data.id

/** Leaves nothing of the member, neither on the phone nor on the pages that the back key leads to. */
export function forgetMember(): void {
  renewPages()
  forgetBelongings('member')
}

/** Without a member there is no session with the mall either. */
export function setMember(member: MemberInfo): void {
  const former = useRootStore().vuex_user.id
  setStore('vuex_user', member)
  setStore('vuex_isInternal', !!member.isInsideUser)
  if (member.id) {
    const last = former ?? getStorage('formerMember')
    if (last && last !== member.id) forgetBelongings('clerk')
    void tellInvitation()
    return
  }
  setStore('vuex_vcard', {})
  useMallStore().logout()
  useCommonStore().foodLines = 0
  // Visitors are told again and again that they are none, and keep what they have looked for.
  if (!former) return
  endSession()
  setStorage('formerMember', former)
  forgetMember()
  forgetInvitation()
}

let questions = 0
/** The question whose answer is known; what was asked before it is older. */
let answered = 0

async function findMember(): Promise<void> {
  const epoch = sessionEpoch()
  const question = ++questions
  const { success, data } = await getUserInfo()
  if (epoch !== sessionEpoch() || question < answered) return
  answered = question
  setMember(success && isMember(data) ? data : {})
}

/** Whose session a token is; fails as long as the back end doesn't say so. */
export async function ownerOf(token: string, options?: RequestOptions): Promise<MemberInfo> {
  const { success, data, msg } = await getUserInfo({ appToken: token }, options)
  if (success && isMember(data)) return data
  throw success ? {} : { msg }
}

/** Whether there is a member; `lost` is the answer where the question gets lost. */
async function askMember(lost: boolean): Promise<boolean> {
  const root = useRootStore()
  const isKnown = () => !!root.vuex_user.id
  if (!root.vuex_token || isKnown()) return isKnown()
  return findMember().then(isKnown, () => lost)
}

export const isUserLoginOk = () => askMember(false)

/** Whether there is certainly no member: without an answer a session is taken to stand. */
export const isVisitor = async () => !(await askMember(true))

const loginPage = 'pagesExtras/login/account'
const loginUrl = pageUrl(loginPage)

export function jumpLogin(): void {
  if (topPage.value?.route !== loginPage) jump(loginUrl)
}

/** Whether a page for members may show. The login page takes its place otherwise, so that the way back leads past it. */
export async function admitMember(page: Page): Promise<boolean> {
  // Without an answer a session is taken to stand: the page's own requests learn whether it does.
  const admitted = await askMember(true)
  // A page that has shown belonged to a member, whose invitation is nobody else's.
  if (!admitted && !page.screen.value) keepInvitation(page)
  if (!admitted && page === topPage.value) await redirect(loginUrl)
  return admitted
}

/** Once the session has ended, a page for members gives way to the login. */
export async function leaveMembersPage(): Promise<void> {
  const page = topPage.value
  if (page?.window.member) await admitMember(page)
}

/** Asks for the member record anew. Without an answer the known one stays. */
export async function refreshMember(): Promise<void> {
  await findMember()
  await leaveMembersPage()
}

appEvents.on('sessionExpired', () => {
  setMember({})
  void leaveMembersPage()
})
