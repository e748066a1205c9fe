import { watch } from 'vue'
import { getStorage, removeStorage, setStorage } from '@/platform/storage'
import { isTabBar, openUrl, readUrl, startOver, startUrl, topPage } from '@/runtime'
import { useRootStore } from '@/store'
import type { MemberInfo } from '@/types'

/*
 * After a login, the app opens the home tab and, above it, the page that a link from outside had asked for. The storage
 * keeps that page's address, since phones may close the app while the member looks for the SMS code.
 */
const KEY = 'launch_page'

interface WayBack {
  url: string
  /** The member whose session has ended, if any. The page then opens only for this member. */
  member?: MemberInfo['id']
}

const loginPages = ['account', 'index', 'register', 'forgot'].map(name => `pagesExtras/login/${name}`)

/**
 * The member whose session has ended, until somebody logs in or out. `keepWayBack` needs it, since the session can end
 * before that function is called.
 */
let leftBy: WayBack['member']

/** Whether an address has a token, also inside another address in its query. */
const bringsSession = (url: string) => /token(=|%)/i.test(url)

/** A web page from outside begins with a warning, which would be missing if the app opened it above another page. */
const isWebPage = (route: string) => route === 'pagesShop/webview/index'

export function keepWayBack(url: string): void {
  const { route } = readUrl(url)
  if (loginPages.includes(route) || bringsSession(url) || isWebPage(route)) removeStorage(KEY)
  else setStorage(KEY, { url, member: leftBy } satisfies WayBack)
}

// Once a tab page is open, the member goes their own way: a later login doesn't lead to the page from outside any more.
watch(topPage, page => page && isTabBar(page.route) && removeStorage(KEY), { flush: 'sync' })

watch(
  () => useRootStore().vuex_user.id,
  (_, former) => {
    leftBy = former
    const wayBack = getStorage<WayBack>(KEY)
    if (former && wayBack) setStorage(KEY, { ...wayBack, member: former } satisfies WayBack)
  },
  { flush: 'sync' },
)

// After a logout, the next login doesn't lead to the page from outside any more.
watch(
  () => useRootStore().vuex_token,
  token => {
    if (token) return
    leftBy = undefined
    removeStorage(KEY)
  },
  { flush: 'sync' },
)

/** Leaves the login: opens the home tab and, above it, the page that a link from outside had asked for. */
export async function leaveLogin(): Promise<void> {
  // Read the stored page first: opening a tab page removes it from the storage.
  const { url, member } = getStorage<WayBack>(KEY) ?? {}
  await startOver(startUrl())
  if (url && (!member || member === useRootStore().vuex_user.id)) await openUrl(url)
}
