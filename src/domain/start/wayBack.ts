import { watch } from 'vue'
import { getStorage, removeStorage, setStorage } from '@/platform/storage'
import { isTabBar, openUrl, readUrl, startOver, startUrl, topPage } from '@/runtime'
import { useRootStore } from '@/store'
import type { MemberInfo } from '@/types'

/*
 * A login ends on the home tab. Whoever has come for a page from outside finds it again above that. It waits in the
 * storage, since phones close an app while its member looks for the SMS code.
 */
const KEY = 'launch_page'

interface WayBack {
  url: string
  /** Whose session has ended on the way. Nobody else has come for the page. */
  member?: MemberInfo['id']
}

const loginPages = ['account', 'index', 'register', 'forgot'].map(name => `pagesExtras/login/${name}`)

/** Whose session has ended last, while nobody has logged in or out since: a start can learn of it before its page is known. */
let leftBy: WayBack['member']

/** However deep inside the query an address with a session lies. */
const bringsSession = (url: string) => /token(=|%)/i.test(url)

/** Opened by the app itself, a web page would show without the question that those from outside begin with. */
const isWebPage = (route: string) => route === 'pagesShop/webview/index'

export function keepWayBack(url: string): void {
  const { route } = readUrl(url)
  if (loginPages.includes(route) || bringsSession(url) || isWebPage(route)) removeStorage(KEY)
  else setStorage(KEY, { url, member: leftBy } satisfies WayBack)
}

// Whoever has reached a tab page has tapped their way from there on.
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

// Whoever logs out has done what they came for.
watch(
  () => useRootStore().vuex_token,
  token => {
    if (token) return
    leftBy = undefined
    removeStorage(KEY)
  },
  { flush: 'sync' },
)

/** What follows a login. */
export async function leaveLogin(): Promise<void> {
  const { url, member } = getStorage<WayBack>(KEY) ?? {}
  await startOver(startUrl())
  if (url && (!member || member === useRootStore().vuex_user.id)) await openUrl(url)
}
