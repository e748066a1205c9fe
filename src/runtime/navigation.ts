import { toast } from '@/platform/feedback'
import { openMiniProgram } from '@/platform/outside'
import { thisVisit } from '@/platform/popup'
import { thisLogin } from '@/store'
import type { MiniProgram } from '@/types'
import { delay } from '@/utils/time'
import { replaceEntry } from './browser'
import { onReturn, usePage } from './lifecycle'
import type { Page } from './page'
import type { Route } from './pages'
import type { Query, QueryValues, Result } from './queries'
import {
  back,
  homeUrl,
  NavigationError,
  push,
  redirect,
  refusesBack,
  relaunch,
  stack,
  switchTab,
  tabRoutes,
  topPage,
} from './stack'
import { pageUrl, readUrl } from './url'

interface JumpOptions extends MiniProgram {
  type?: 'navigateTo' | 'redirectTo' | 'reLaunch'
}

/** Gives a function that says yes only once within `pause` milliseconds. */
function lock(pause: number): () => boolean {
  let locked = false
  return () => {
    if (locked) return false
    locked = true
    setTimeout(() => (locked = false), pause)
    return true
  }
}

/** Allows one `jump` per second, so that a double tap doesn't open two pages. */
const takeLock = lock(1000)
/** The second half of a double tap doesn't close the page below. */
const takeBackLock = lock(500)

export const isTabBar = (url: string) => tabRoutes.value.includes(readUrl(url).route)
export const isExternalLink = (url: string) => /^(http|\/\/)/.test(url)

/**
 * Opens a page or a tab of the app; rejects when it doesn't open. Use this to open a page after some work is done. For
 * taps, use `jump`, which ignores a second tap within a second.
 */
export function openUrl(url: string, type?: JumpOptions['type']): Promise<unknown> {
  if (type === 'redirectTo') return redirect(url)
  if (type === 'reLaunch') return relaunch(url)
  if (!isTabBar(url)) return push(url)
  return url.includes('?') ? relaunch(url) : switchTab(url)
}

/** Whether a page did not open because the app has no screen for it yet. */
export const isUnbuilt = (error: unknown): boolean => error instanceof NavigationError && error.reason === 'unbuilt'

/** Runs a navigation. Gives false, and doesn't reject, when nothing opens. */
async function attempt(navigation: () => Promise<unknown>): Promise<boolean> {
  try {
    await navigation()
    return true
  } catch (error) {
    console.error(error)
    if (isUnbuilt(error)) toast('敬请期待')
    return false
  }
}

/** For taps: opens a page, a tab or, without a URL, a mini program. Ignores web addresses, and never throws. */
export function jump(url?: string | null, { type, ...miniProgram }: JumpOptions = {}): void {
  if (!takeLock() || (url && isExternalLink(url))) return
  void attempt(() => (url ? openUrl(url, type) : openMiniProgram(miniProgram)))
}

export const redirectTo = (url: string) => jump(url, { type: 'redirectTo' })
export const reLaunch = (url: string) => jump(url, { type: 'reLaunch' })

export const jumpHome = () => reLaunch(homeUrl())

/** What the back buttons do. If only one page is open, the browser's history knows what lay before it. */
export function goBack(): void {
  if (!takeBackLock()) return
  if (stack.length === 1) history.back()
  else if (!refusesBack()) void back()
}

/** Replaces the page in view by the page at `url`. If that page lies directly below, this only goes back to it. */
export function leaveFor(url: string): Promise<void> {
  const { route, query } = readUrl(url)
  const beneath = stack.at(-2)
  const isBeneath =
    beneath?.route === route && Object.entries(query).every(([name, value]) => (beneath.query[name] ?? '') === value)
  return isBeneath ? back() : redirect(url)
}

/** Gives a function that tells whether this page is in view. After a slow answer, the member may be on another page. */
export function useIsHere(): () => boolean {
  const page = usePage()
  return () => page === topPage.value
}

/** Gives a function that shows a message on this page. If the member has left, the message waits for their return. */
export function useSayHere(): (say: () => void) => void {
  const page = usePage()
  let missed = () => {}
  onReturn(() => {
    missed()
    missed = () => {}
  })
  return say => {
    if (page.state.visible) say()
    else missed = say
  }
}

/** Gives true as long as the work that a tap has started may still ask the member a question, order or pay. */
export type Pass = () => boolean

/**
 * Gives a pass: it tells whether the work that a tap has started may still ask or charge the member. Take it before the
 * first wait. It expires for good when the member goes to another page or somebody logs in or out, but not when they
 * look at another app. After the answer of a page that was opened with `ask`, take a new pass.
 */
export function takePass(): Pass {
  const [isOnPage, isInSession] = [thisVisit(), thisLogin()]
  return () => isOnPage() && isInSession()
}

/**
 * For work that may end after the member has left this page. Gives a function that then loads the page in view anew,
 * since that may show what the work has changed.
 */
export function useLateReturn(): () => void {
  const page = usePage()
  return () => {
    if (page !== topPage.value) topPage.value?.renew()
  }
}

/**
 * For a page whose work is done. Gives a function that closes the page after `pause` milliseconds, in which the member
 * can read the message. If the member has already left, the page in view loads anew instead.
 */
export function useLeave(): (pause?: number, pages?: number) => Promise<void> {
  const page = usePage()
  const isHere = useIsHere()
  const returnLate = useLateReturn()
  return async (pause = 500, pages = 1) => {
    page.run('done')
    if (!isHere()) return returnLate()
    await delay(pause)
    if (isHere()) await back(pages)
  }
}

/** Writes what a page shows now into the browser's address, so that a reload shows the same. */
export function setQuery(page: Page, query: Query): void {
  Object.assign(page.query, query)
  if (page === topPage.value) replaceEntry(page)
}

/** Opens a page that gives its answer to `settle`; false when the page doesn't open. */
export const askWith = <R extends Route>(
  route: R,
  query: QueryValues<NoInfer<R>> | undefined,
  settle: Page['settle'],
) => attempt(() => push(pageUrl(route, query), settle))

/** Opens a page and gives its answer; nothing when the member leaves the page without one. */
export const ask = <R extends Route>(route: R, query?: QueryValues<NoInfer<R>>): Promise<Result<R> | undefined> =>
  new Promise(resolve => {
    void askWith(route, query, resolve as Page['settle']).then(opened => opened || resolve(undefined))
  })
