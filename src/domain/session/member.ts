import { getUserInfo } from '@/api/appApi'
import { endsSession } from '@/api/client'
import { isTabBar, jump, pageUrl, push, redirect, topPage, type Page } from '@/runtime'
import { sessionEpoch, setStore, useRootStore } from '@/store'
import type { MemberInfo } from '@/types'
import { appEvents } from '@/utils/events'
import { isRecord } from '@/utils/values'

const isMember = (data: unknown): data is MemberInfo => isRecord(data) && !!data.id

export function setMember(member: MemberInfo): void {
  setStore('vuex_user', member)
  setStore('vuex_isInternal', !!member.isInsideUser)
}

/** Asks for the member record anew. A failed answer leaves the known one in place, unless it ends the session. */
export async function refreshMember(): Promise<void> {
  const epoch = sessionEpoch()
  const answer = await getUserInfo()
  if (epoch !== sessionEpoch() || !(answer.success || endsSession(answer))) return
  setMember(answer.success && isMember(answer.data) ? answer.data : {})
}

export async function isUserLoginOk(): Promise<boolean> {
  const store = useRootStore()
  if (store.vuex_token && !store.vuex_user.id) await refreshMember().catch(() => {})
  return !!store.vuex_user.id
}

const loginUrl = pageUrl('pagesExtras/login/account')

export const jumpLogin = () => jump(loginUrl)

const memberPages = new WeakSet<Page>()

/** Opens the login page in place of a page for members, so that the way back leads past it; a tab page stays. */
async function askLogin(page = topPage.value): Promise<void> {
  if (!page || page !== topPage.value || !memberPages.has(page)) return
  await (isTabBar(page.route) ? push(loginUrl) : redirect(loginUrl))
}

/**
 * For a page that needs a member: true when there is one, otherwise the login page opens instead. It also does when the
 * session turns out to have ended while the page is in view.
 */
export async function requireMember(page: Page): Promise<boolean> {
  memberPages.add(page)
  const allowed = await isUserLoginOk()
  if (!allowed) await askLogin(page)
  return allowed
}

appEvents.on('sessionExpired', () => {
  setMember({})
  void askLogin()
})
