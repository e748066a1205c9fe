import { toast } from '@/platform/feedback'
import { openMiniProgram } from '@/platform/outside'
import { useRootStore } from '@/store'
import type { MiniProgram } from '@/types'
import { usePage } from './lifecycle'
import type { Page } from './page'
import type { Route } from './pages'
import type { QueryValues, Result } from './queries'
import { back, NavigationError, push, redirect, relaunch, stack, switchTab, tabRoutes, topPage } from './stack'
import { pageUrl, readUrl } from './url'

const LOCK = 1000

export interface JumpOptions extends MiniProgram {
  type?: 'navigateTo' | 'redirectTo' | 'reLaunch'
}

let locked = false

/** One navigation a second: a second tap doesn't open a second page. */
function takeLock(): boolean {
  if (locked) return false
  locked = true
  setTimeout(() => (locked = false), LOCK)
  return true
}

export const isTabBar = (url: string) => tabRoutes.value.includes(readUrl(url).route)
export const isExternalLink = (url: string) => /^(http|\/\/)/.test(url)

/** Opens an address of the app the way its page wants it; rejects when it doesn't open. */
export function openUrl(url: string, type?: JumpOptions['type']): Promise<unknown> {
  if (type === 'redirectTo') return redirect(url)
  if (type === 'reLaunch') return relaunch(url)
  if (!isTabBar(url)) return push(url)
  return url.includes('?') ? relaunch(url) : switchTab(url)
}

async function attempt(navigation: () => Promise<unknown>): Promise<void> {
  try {
    await navigation()
  } catch (error) {
    console.error(error)
    if (error instanceof NavigationError && error.reason === 'unbuilt') toast('敬请期待')
  }
}

/** Opens a page, a tab or, without a URL, a mini program. Never throws; web addresses are not its business. */
export function jump(url?: string | null, { type, ...miniProgram }: JumpOptions = {}): void {
  if (!takeLock() || (url && isExternalLink(url))) return
  void attempt(() => (url ? openUrl(url, type) : openMiniProgram(miniProgram)))
}

export const redirectTo = (url: string) => jump(url, { type: 'redirectTo' })
export const reLaunch = (url: string) => jump(url, { type: 'reLaunch' })

export function homeUrl(): string {
  const items = useRootStore().vuex_tabbar
  return (items.find(item => item.defaultHome) ?? items[0])?.url || pageUrl('pages/home/index')
}
export const jumpHome = () => reLaunch(homeUrl())

/** The back key and the back buttons: the page may refuse, and one that stands alone gives way to the home page. */
export function goBack(): void {
  if (topPage.value?.run('backPress').includes(true)) return
  void (stack.length > 1 ? back() : relaunch(homeUrl()))
}

export function getCurrentRoute(full = false): string {
  const page = topPage.value
  if (!page) return ''
  return full ? page.url : page.route
}

/** Opens a page, or goes back to it when it is already open. */
export async function linkJump(url: string): Promise<void> {
  const index = stack.findIndex(page => page.route === readUrl(url).route)
  if (index < 0) await push(url)
  else if (index === stack.length - 1) await redirect(url)
  else await back(stack.length - 1 - index)
}

/** Opens a page to get something from it; nothing when the member leaves it without an answer. */
export async function ask<R extends Route>(route: R, query?: QueryValues<NoInfer<R>>): Promise<Result<R> | undefined> {
  if (!takeLock()) return undefined
  let page: Page | undefined
  await attempt(async () => (page = await push(pageUrl(route, query))))
  return page && new Promise(resolve => (page!.settle = resolve as Page['settle']))
}

/** For a page that others ask: ends it with the answer. */
export function useAnswer<R extends Route>(): (value: Result<R>) => void {
  const page = usePage()
  return value => {
    page.settle?.(value)
    page.settle = undefined
    if (page === topPage.value) void back()
  }
}
