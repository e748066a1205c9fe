import { watch } from 'vue'
import { WAY_BACK } from '@/domain/session'
import { getStorage, removeStorage, setStorage } from '@/platform/storage'
import { isTabBar, openUrl, pageUrl, readUrl, stack, topPage, type Page } from '@/runtime'

/*
 * Whoever comes for a page from outside, or wants to buy what a page shows, may have to log in first. A login ends on the
 * home tab, and that page then opens above it. It waits in the storage, since phones close an app while its member looks
 * for the SMS code.
 */

/** Opened anew, they go on with what was begun. */
const loginPages = ['account', 'index', 'register', 'forgot'].map(name => `pagesExtras/login/${name}`)
const isLogin = (route: string) => loginPages.includes(route)

/** However deep inside the query an address with a session lies. */
const bringsSession = (url: string) => /token(=|%)/i.test(url)

/** Opened by the app itself, a web page would show without the question that those from outside begin with. */
const isWebPage = (url: string) => readUrl(url).route === 'pagesShop/webview/index'

export function keepWayBack(url: string): void {
  if (bringsSession(url) || isWebPage(url)) removeStorage(WAY_BACK)
  else if (!isLogin(readUrl(url).route)) setStorage(WAY_BACK, url)
}

/** Where somebody was or wanted to be before the login: on the page that gave way to it, or on the one below. */
const wantedPage = (login: Page, before?: Page): Page | undefined =>
  // What the page below has asked for is of use only to that one.
  before?.window.member && !login.settle ? before : stack.at(-2)

watch(
  topPage,
  (page, before) => {
    if (!page) return
    // Whoever has reached a tab page has tapped their way from there on.
    if (isTabBar(page.route)) return removeStorage(WAY_BACK)
    if (!isLogin(page.route) || (before && isLogin(before.route))) return
    const wanted = wantedPage(page, before)
    if (wanted && !isTabBar(wanted.route)) keepWayBack(pageUrl(wanted.route, wanted.query))
  },
  { flush: 'sync' },
)

/** What follows a login. */
export async function leaveLogin(): Promise<void> {
  const url = getStorage<string>(WAY_BACK)
  await openUrl(pageUrl('pages/home/index'))
  if (url) await openUrl(url)
}
