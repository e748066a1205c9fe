import { loadDialogs } from '@/platform/feedback'
import { whenIdle } from '@/utils/time'
import type { Route } from './pages'

/** What is likely to be opened next, by package. */
const likely = ['pages', 'pagesLz']
const likelyFrom: { [From in Route]?: string[] } = {
  'pages/mine/index': ['pagesMember', 'pagesInvoice', 'pagesExtras', 'pagesActivities', 'pagesMerchant'],
}
/** Who is in the mall stays there for a while. */
const likelyAfter = (route: Route) => likelyFrom[route] ?? (route.startsWith('pagesMall/') ? ['pagesMall'] : likely)

/** Whoever loses the network on the road still gets to the tabs, and to help. */
const urgent = [/^pages\//, /^pagesLz\/webview\/clickRescue$/]
const rank = (route: string) => {
  const place = urgent.findIndex(name => name.test(route))
  return place < 0 ? urgent.length : place
}

/** The packages that have had their turn. */
const asked = new Set<string>()

/** Fetches dialogs, then screens one after the other, while the app has nothing else to do. */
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
