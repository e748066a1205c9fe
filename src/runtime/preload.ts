import { loadDialogs } from '@/platform/feedback'
import { whenIdle } from '@/utils/time'
import type { Route } from './pages'

/** The packages whose pages are likely to open next. A package is the first part of a route. */
const likely = ['pages', 'pagesLz']
const likelyFrom: { [From in Route]?: string[] } = {
  'pages/mine/index': ['pagesMember', 'pagesInvoice', 'pagesExtras', 'pagesActivities', 'pagesMerchant'],
}
/** Members in the mall mostly open other pages of the mall next. */
const likelyAfter = (route: Route) => likelyFrom[route] ?? (route.startsWith('pagesMall/') ? ['pagesMall'] : likely)

/** These are fetched first: the tabs and road rescue should still open when the network is lost on the road. */
const urgent = [/^pages\//, /^pagesLz\/webview\/clickRescue$/]
const rank = (route: string) => {
  const place = urgent.findIndex(name => name.test(route))
  return place < 0 ? urgent.length : place
}

/** The packages whose screens `preload` has begun to fetch. It tries each package only once. */
const asked = new Set<string>()

/** While the app is idle, fetches the code of the dialogs, and then the screens of the likely packages one by one. */
export function preload(from: Route, screens: string[], fetch: (route: string) => Promise<unknown>): void {
  const packages = likelyAfter(from).filter(name => !asked.has(name))
  if (!packages.length) return
  for (const name of packages) asked.add(name)
  const routes = screens
    .filter(route => packages.some(name => route.startsWith(`${name}/`)))
    .sort((a, b) => rank(a) - rank(b))
  const fetchNext = () => {
    const route = routes.shift()
    if (route) whenIdle(() => void fetch(route).then(fetchNext, () => {}))
  }
  whenIdle(() => void loadDialogs().then(fetchNext, () => {}))
}
