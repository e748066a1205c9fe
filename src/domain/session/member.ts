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

/**
 * Deletes the member's data from the phone. Pages that aren't in view may contain this data too, so they start anew
 * when they show again.
 */
export function forgetMember(): void {
  renewPages()
  forgetBelongings('member')
}

/**
 * Saves the member's record. A record without an `id` means that nobody is logged in. Then the session with the mall
 * ends too, and the former member's data is deleted from the phone.
 */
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
  // If nobody was logged in, no session has ended: visitors keep what the phone has stored, such as their searches.
  if (!former) return
  endSession()
  setStorage('formerMember', former)
  forgetMember()
  forgetInvitation()
}

let questions = 0
/** The sequence number of the newest request that has been answered. Answers to earlier requests are out of date. */
let answered = 0

async function findMember(): Promise<void> {
  const epoch = sessionEpoch()
  const question = ++questions
  const { success, data } = await getUserInfo()
  if (epoch !== sessionEpoch() || question < answered) return
  answered = question
  setMember(success && isMember(data) ? data : {})
}

/** Gives the member to whom a token belongs. Rejects when the back end doesn't tell. */
export async function ownerOf(token: string, options?: RequestOptions): Promise<MemberInfo> {
  const { success, data, msg } = await getUserInfo({ appToken: token }, options)
  if (success && isMember(data)) return data
  throw success ? {} : { msg }
}

/** Whether a member is logged in. Asks the back end if the app doesn't know it yet; gives `lost` if that fails. */
async function hasMember(lost: boolean): Promise<boolean> {
  const root = useRootStore()
  const isKnown = () => !!root.vuex_user.id
  if (!root.vuex_token || isKnown()) return isKnown()
  return findMember().then(isKnown, () => lost)
}

export const isUserLoginOk = () => hasMember(false)

/** True only if it is certain that nobody is logged in. If the back end doesn't answer, gives false. */
export const isVisitor = async () => !(await hasMember(true))

const loginPage = 'pagesExtras/login/account'
const loginUrl = pageUrl(loginPage)

export function jumpLogin(): void {
  if (topPage.value?.route !== loginPage) jump(loginUrl)
}

/** Whether a page for members may show. If not, the login replaces the page, so that "back" doesn't return to it. */
export async function admitMember(page: Page): Promise<boolean> {
  // Without an answer, the page may show: its own requests then find out whether the session is valid.
  const admitted = await hasMember(true)
  // Keep the invitation only for a visitor who has just opened the link. If the page has already shown, it was open for
  // a member whose session has ended. The invitation isn't meant for the next member who logs in.
  if (!admitted && !page.screen.value) keepInvitation(page)
  if (!admitted && page === topPage.value) await redirect(loginUrl)
  return admitted
}

/** If the session has ended and the page in view is only for members, replaces it with the login. */
export async function leaveMembersPage(): Promise<void> {
  const page = topPage.value
  if (page?.window.member) await admitMember(page)
}

/** Asks for the member's record anew. Without an answer, it rejects, and the known record stays. */
export async function refreshMember(): Promise<void> {
  await findMember()
  await leaveMembersPage()
}

appEvents.on('sessionExpired', () => {
  setMember({})
  void leaveMembersPage()
})
