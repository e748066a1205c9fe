import { computed, shallowReactive, shallowRef, watch, type Component } from 'vue'
import { startsAnew } from '@/platform/appInfo'
import { hideLoading } from '@/platform/feedback'
import { inForeground } from '@/platform/foreground'
import { dismissPopup, leavePopups } from '@/platform/popup'
import { useRootStore } from '@/store'
import { isLost, lookUp } from '@/utils/failures'
import { isCalm } from '@/utils/motion'
import { whenIdle } from '@/utils/time'
import {
  addEntry,
  dropEntries,
  followBrowser,
  leaveAllEntries,
  leaveEntries,
  reopenFormer,
  replaceEntry,
} from './browser'
import { Page } from './page'
import { isRoute, pageTable, type Route } from './pages'
import { preload } from './preload'
import { pageUrl, readUrl } from './url'

export type Screens = Record<string, () => Promise<{ default: Component }>>

const SLIDE = 260

/** Why a page did not open. */
export class NavigationError extends Error {
  constructor(
    readonly reason: 'unknown' | 'unbuilt' | 'not allowed',
    url: string,
  ) {
    // Without the query: it may hold the token of a session, and errors are logged.
    super(`${readUrl(url).route}: ${reason}`)
  }
}

/** Tells whether a page for members may show; if not, opens another page in its place. */
type Guard = (page: Page) => Promise<boolean>

let screens: Screens = {}
let admit: Guard = async () => true

/** The open pages, from the lowest to the one in view. */
export const stack = shallowReactive<Page[]>([])
/** Tab pages that aren't on the stack, but keep their state until the member comes back to their tab. */
const restingTabs = shallowReactive(new Map<Route, Page>())
/** Pages that are closed but still slide out. */
const leaving = shallowReactive(new Set<Page>())

export const livePages = computed(() => [...restingTabs.values(), ...stack, ...leaving])
export const topPage = computed(() => stack.at(-1))

/** The routes of the tab pages: those of the configuration or, before that is loaded, those of the page table. */
export const tabRoutes = computed<string[]>(() => {
  const items = useRootStore().vuex_tabbar.filter(item => !item.noTabbar)
  return items.length
    ? items.flatMap(item => [item.url, item.path].flatMap(url => (url ? [readUrl(url).route] : [])))
    : Object.keys(pageTable).filter(route => pageTable[route as Route].tab)
})
const isTab = (route: string) => tabRoutes.value.includes(route)

/** Passes over tabs whose page this app doesn't have. */
export function homeUrl(): string {
  const items = useRootStore().vuex_tabbar.filter(({ url = '' }) => screens[readUrl(url).route])
  return (items.find(item => item.defaultHome) ?? items[0])?.url || pageUrl('pages/home/index')
}

/** The page that opens after a start or a login: the home tab or, if the operator's tab bar has none, `homeUrl`. */
export function startUrl(): string {
  const home = 'pages/home/index'
  return isTab(home) ? pageUrl(home) : homeUrl()
}

/** Lets the member pull a page down to refresh it. Loaded before the first such page is drawn. */
export const pagePull = shallowRef<Component>()
const loadPull = async () => void (pagePull.value ??= (await import('./PagePull.vue')).default)

const fetched = new Map<string, Component>()

async function fetchScreen(route: string): Promise<Component> {
  if (!fetched.has(route)) fetched.set(route, (await screens[route]!()).default)
  return fetched.get(route)!
}

/** Once a page is drawn and in view, fetches the screens that may open next. Not while the app is still starting. */
function fetchNext(page: Page): void {
  const isShown = page.screen.value && page.state.visible
  if (!import.meta.env.PROD || !isShown || page.route === 'pages/redirect/index') return
  if (!pagePull.value) whenIdle(loadPull)
  preload(page.route, Object.keys(screens), fetchScreen)
}

/** Fetches the screen of a page; `again` after a failure, when the member taps to retry. */
export async function loadScreen(page: Page, again = false): Promise<void> {
  page.begin()
  const known = fetched.get(page.route)
  // All the code is loaded, and no login is needed: the screen is drawn at once, without an empty frame before it.
  if (known && !page.window.member && (pagePull.value || !page.window.refresh)) {
    page.screen.value = known
    return
  }
  let isComing = true
  const scripts = [fetchScreen(page.route), page.window.refresh && loadPull()] as const
  const fetching = Promise.all(scripts).finally(() => (isComing = false))
  try {
    const [[screen], admitted] = await Promise.all([lookUp(() => fetching), !page.window.member || admit(page)])
    if (page.phase === 'closed' || !admitted) return
    page.screen.value = screen
    fetchNext(page)
  } catch (error) {
    console.error(`${page.route} can't be fetched`, error)
    const isSlow = isComing && isLost(error)
    // A slow script is no reason to reload the app: the reload would fetch the script from the beginning.
    if (await startsAnew(again && !isSlow)) return
    page.state.failed = true
    const show = () => void (page.state.failed && page.phase !== 'closed' && loadScreen(page))
    if (isSlow) fetching.then(show, () => {})
  }
}

/** Fetches the screen of an address that will open soon. */
export function warmUp(url: string): void {
  const { route } = readUrl(url)
  if (screens[route]) fetchScreen(route).catch(() => {})
}

function open(url: string, allowTab: boolean): Page {
  const { route, query } = readUrl(url)
  if (!isRoute(route)) throw new NavigationError('unknown', url)
  if (!allowTab && isTab(route)) throw new NavigationError('not allowed', url)
  if (!screens[route]) throw new NavigationError('unbuilt', url)
  const page = new Page(route, query)
  void loadScreen(page)
  return page
}

/** The tab page that `prepare` has drawn out of sight, for the next `relaunch`. */
let prepared: { url: string; page: Page } | undefined

/** Draws a tab page that will open soon. */
export function prepare(url: string): void {
  const { route } = readUrl(url)
  if (!isTab(route) || pageTable[route as Route].member || restingTabs.has(route as Route)) return
  const page = open(url, true)
  page.state.covered = true
  restingTabs.set(page.route, page)
  prepared = { url, page }
}

function takePrepared(url: string): Page | undefined {
  const page = prepared?.url === url ? prepared.page : undefined
  if (page) {
    restingTabs.delete(page.route)
    page.state.covered = false
  }
  prepared = undefined
  return page
}

function close(pages: Page[], slide = false): void {
  for (const page of [...pages].reverse()) {
    page.close()
    if (slide && page === pages.at(-1) && !isCalm()) {
      page.state.leaving = true
      leaving.add(page)
      setTimeout(() => leaving.delete(page), SLIDE)
    }
  }
}

/** The page below stays in sight while the new one slides over it. */
function slideOver(covered: Page): void {
  const entering = topPage.value!
  covered.state.covered = entering.state.entering = true
  setTimeout(() => (covered.state.covered = entering.state.entering = false), SLIDE)
}

/** Removes the screens of all pages except the one in view. When such a page shows again, its screen starts afresh. */
export function renewPages(): void {
  for (const page of [...restingTabs.values(), ...stack.slice(0, -1)]) if (page.phase === 'ready') page.clear()
}

function showTop(): void {
  const page = topPage.value
  if (!page) return
  if (page.phase === 'ready' && !page.screen.value && !page.state.failed) void loadScreen(page)
  page.show()
  fetchNext(page)
  if (page.window.member && page.phase !== 'new') void admit(page)
}

/** Closes the pages of the stack from index `from` on, puts the `added` ones in their place, and shows the top page. */
function replaceFrom(from: number, added: Page[], slide = false): void {
  const closed = stack.splice(from, Infinity, ...added)
  const covered = stack.at(-2)
  if (covered?.state.visible) {
    covered.hide()
    if (slide && !isCalm()) slideOver(covered)
  }
  close(
    closed.filter(page => !added.includes(page)),
    slide,
  )
  // The loading sign and the popups belong to the page that was left: they must not cover the next one.
  hideLoading()
  leavePopups()
  showTop()
}

export async function push(url: string, answer?: Page['settle']): Promise<void> {
  const page = open(url, false)
  page.settle = answer
  replaceFrom(stack.length, [page], true)
  addEntry(page)
}

export async function redirect(url: string): Promise<void> {
  const page = open(url, false)
  const former = topPage.value
  // If the old page had to answer another page, the new one now does. Without this, closing the old page would tell the
  // other page that no answer comes.
  page.settle = former?.settle
  if (former) former.settle = undefined
  replaceFrom(stack.length - 1, [page])
  replaceEntry(page)
}

/** Makes a page the only one of the stack, also for the browser's history. */
function standAlone(page: Page): void {
  replaceFrom(0, [page])
  leaveAllEntries()
  replaceEntry(page)
}

/** Closes every page, the resting tab pages too, and opens the target. */
export async function relaunch(url: string): Promise<void> {
  const page = takePrepared(url) ?? open(url, true)
  close([...restingTabs.values()])
  restingTabs.clear()
  standAlone(page)
}

/** Closes the pages above the tabs and shows a tab page as it was left. */
export async function switchTab(url: string): Promise<void> {
  const { route } = readUrl(url)
  if (!isTab(route)) throw new NavigationError(isRoute(route) ? 'not allowed' : 'unknown', url)
  const [bottom] = stack
  if (bottom?.route === route) return standAlone(bottom)
  const page = restingTabs.get(route as Route) ?? open(url, true)
  if (bottom && isTab(bottom.route)) {
    stack.shift()
    bottom.hide()
    restingTabs.set(bottom.route, bottom)
  }
  restingTabs.delete(page.route)
  standAlone(page)
}

/** Opens a page and clears the history: the pages before may be another member's. */
export function startOver(url: string): Promise<void> {
  dropEntries()
  return isTab(readUrl(url).route) ? switchTab(url) : relaunch(url)
}

/**
 * Closes `count` pages from the top of the stack. After a reload, the stack may have too few pages. The app then goes
 * back by `count` entries in the browser's history and opens the page of that entry anew. If the history is too short,
 * all but the lowest page close or, if only one page is open, the home page takes its place.
 */
export async function back(count = 1): Promise<void> {
  const closing = Math.min(count, stack.length - 1)
  if (closing < count && reopenFormer(count)) return
  if (!closing) return relaunch(homeUrl())
  replaceFrom(stack.length - closing, [], true)
  leaveEntries(closing)
  replaceEntry(topPage.value!)
}

/** Tells the page in view that the member wants to go back; true when one of its `backPress` hooks keeps it open. */
export const refusesBack = (): boolean => !!topPage.value?.run('backPress').includes(true)

/** Closes the newest popup that stands on the page in view; false when there is none. */
function closeLayer(): boolean {
  const close = topPage.value?.layers.at(-1)
  close?.()
  return !!close
}

/** Closes the newest popup: one over the app or, if there is none, one on the page in view. */
const closeLatest = () => dismissPopup() || closeLayer()

export function startStack(found: Screens, launch: (url: string) => void, guard: Guard = admit): void {
  screens = found
  admit = guard
  followBrowser({
    keepsBack: () => closeLatest() || refusesBack(),
    isRoot: () => topPage.value!.window.root === true || isTab(topPage.value!.route),
    toPage(id, slide) {
      const index = stack.findIndex(page => page.id === id)
      if (index >= 0) replaceFrom(index + 1, [], slide)
      return index >= 0
    },
    forward(url) {
      if (isTab(readUrl(url).route)) return false
      const page = open(url, false)
      replaceFrom(stack.length, [page], true)
      replaceEntry(page)
      return true
    },
    launch,
  })
  // Listens in the capture phase, before the popup's own listener. Otherwise one press could close two popups.
  const escape = (event: KeyboardEvent) =>
    event.key === 'Escape' && !event.isComposing && closeLatest() && event.stopPropagation()
  addEventListener('keydown', escape, true)
  watch(inForeground, visible => {
    // Hides the page even when the app comes back to the foreground. Otherwise `showTop` would not run the `show` hooks
    // of a page that opened in the background, since such a page is already marked as visible.
    topPage.value?.hide()
    if (visible) showTop()
  })
}
