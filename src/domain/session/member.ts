import { getUserInfo } from '@/api/appApi'
import { endsSession } from '@/api/client'
import { getCurrentRoute, isTabBar, jump, pageUrl, push, redirect, topPage } from '@/runtime'
import { sessionEpoch, setStore, useRootStore } from '@/store'
import type { MemberInfo } from '@/types'
import { appEvents } from '@/utils/events'
import { isRecord } from '@/utils/values'

const isMember = (data: unknown): data is MemberInfo => isRecord(data) && !!data.id

/** Asks for the member record anew. A failed answer leaves the known one in place, unless it ends the session. */
export async function refreshMember(): Promise<void> {
  const epoch = sessionEpoch()
  const answer = await getUserInfo()
  if (epoch !== sessionEpoch() || !(answer.success || endsSession(answer))) return
  const member = answer.success && isMember(answer.data) ? answer.data : {}
  setStore('vuex_user', member)
  setStore('vuex_isInternal', !!member.isInsideUser)
}

export async function isUserLoginOk(): Promise<boolean> {
  const store = useRootStore()
  if (store.vuex_token && !store.vuex_user.id) await refreshMember().catch(() => {})
  return !!store.vuex_user.id
}

const loginUrl = pageUrl('pagesExtras/login/account')

export const jumpLogin = () => jump(loginUrl)

/** Opens the login page in place of the page in view, so that the way back leads past it; a tab page stays. */
const replaceByLogin = () => (isTabBar(getCurrentRoute()) ? push(loginUrl) : redirect(loginUrl))

const memberPages = new WeakSet<object>()

/**
 * For a page that needs a member: true when there is one, otherwise the login page opens instead, also when the session
 * turns out to have ended while the page is in view.
 */
export async function requireMember(): Promise<boolean> {
  const page = topPage.value!
  memberPages.add(page)
  const allowed = await isUserLoginOk()
  if (!allowed && page === topPage.value) await replaceByLogin()
  return allowed
}

appEvents.on('sessionExpired', () => {
  if (topPage.value && memberPages.has(topPage.value)) void replaceByLogin()
})
