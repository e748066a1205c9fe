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

/** Gives way once in so many milliseconds. */
function lock(pause: number): () => boolean {
  let locked = false
  return () => {
    if (locked) return false
    locked = true
    setTimeout(() => (locked = false), pause)
    return true
  }
}

/** One navigation a second: a second tap doesn't open a second page. */
const takeLock = lock(1000)
/** The second half of a double tap doesn't close the page below. */
const takeBackLock = lock(500)

export const isTabBar = (url: string) => tabRoutes.value.includes(readUrl(url).route)
export const isExternalLink = (url: string) => /^(http|\/\/)/.test(url)

/**
 * Opens an address of the app the way its page wants it; rejects when it doesn't open. What follows work that is done
 * opens so: only taps are held back.
 */
export function openUrl(url: string, type?: JumpOptions['type']): Promise<unknown> {
  if (type === 'redirectTo') return redirect(url)
  if (type === 'reLaunch') return relaunch(url)
  if (!isTabBar(url)) return push(url)
  return url.includes('?') ? relaunch(url) : switchTab(url)
}

/** Whether a page did not open because it is still to come. */
export const isUnbuilt = (error: unknown): boolean => error instanceof NavigationError && error.reason === 'unbuilt'

/** False when nothing opens. */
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

/** For taps: opens a page, a tab or, without a URL, a mini program. Never throws; web addresses are not its business. */
export function jump(url?: string | null, { type, ...miniProgram }: JumpOptions = {}): void {
  if (!takeLock() || (url && isExternalLink(url))) return
  void attempt(() => (url ? openUrl(url, type) : openMiniProgram(miniProgram)))
}

export const redirectTo = (url: string) => jump(url, { type: 'redirectTo' })
export const reLaunch = (url: string) => jump(url, { type: 'reLaunch' })

export const jumpHome = () => reLaunch(homeUrl())

/** What the back buttons do. Of a page that stands alone only the browser knows what lay before. */
export function goBack(): void {
  if (!takeBackLock()) return
  if (stack.length === 1) history.back()
  else if (!refusesBack()) void back()
}

/** Leaves the page in view for another one, which may be the one right beneath it. */
export function leaveFor(url: string): Promise<void> {
  const { route, query } = readUrl(url)
  const beneath = stack.at(-2)
  const isBeneath =
    beneath?.route === route && Object.entries(query).every(([name, value]) => (beneath.query[name] ?? '') === value)
  return isBeneath ? back() : redirect(url)
}

/** Tells whether the member is still on this page: what follows a slow answer must not reach them elsewhere. */
export function useIsHere(): () => boolean {
  const page = usePage()
  return () => page === topPage.value
}

/** Says something where it belongs: whoever has gone on reads it once they are back. */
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

/** Whether what a tap has set off may still ask, order or pay. */
export type Pass = () => boolean

/**
 * Taken at a tap, before anything is waited for, and asked before each step that the member has to know of. It expires for
 * good once they have gone to another page or somebody has logged in or out; a look at another app doesn't count. What has
 * been sent by then goes on. After the answer of a page that was `ask`ed, take a new one.
 */
export function takePass(): Pass {
  const [isOnPage, isInSession] = [thisVisit(), thisLogin()]
  return () => isOnPage() && isInSession()
}

/**
 * For work that may end after its member has gone on. The page in view may show what it changes, and then loads anew what it
 * loads when they come back to it.
 */
export function useLateReturn(): () => void {
  const page = usePage()
  return () => {
    if (page !== topPage.value) topPage.value?.renew()
  }
}

/** For a page that has done its work: ends it once the member could read so, unless they have left it themselves. */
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

/** Lets the address follow what a page shows now, so that a reload shows it again. */
export function setQuery(page: Page, query: Query): void {
  Object.assign(page.query, query)
  if (page === topPage.value) replaceEntry(page)
}

/** Opens a page to get something from it; false when it doesn't open. */
export const askWith = <R extends Route>(
  route: R,
  query: QueryValues<NoInfer<R>> | undefined,
  settle: Page['settle'],
) => attempt(() => push(pageUrl(route, query), settle))

/** The same for whoever waits for the answer; nothing when the member leaves the page without one. */
export const ask = <R extends Route>(route: R, query?: QueryValues<NoInfer<R>>): Promise<Result<R> | undefined> =>
  new Promise(resolve => {
    void askWith(route, query, resolve as Page['settle']).then(opened => opened || resolve(undefined))
  })
