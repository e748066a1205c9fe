import { loadDialogs } from '@/platform/feedback'
import { whenIdle } from '@/utils/time'
import type { Route } from './pages'

/** What is likely to be opened next, by package. */
const likely = ['pagesLz']
const likelyFrom: { [From in Route]?: string[] } = {
  'pages/mine/index': ['pagesMember', 'pagesInvoice', 'pagesExtras', 'pagesActivities', 'pagesMerchant'],
}

const asked = new Set<string>()

/** Fetches dialogs, then screens one after the other, while the app has nothing else to do. */
export function preload(from: Route, screens: string[], fetch: (route: string) => Promise<unknown>): void {
  const packages = likelyFrom[from] ?? likely
  const routes = screens.filter(route => !asked.has(route) && packages.some(name => route.startsWith(`${name}/`)))
  for (const route of routes) asked.add(route)
  const fetchNext = () => {
    const route = routes.shift()
    if (route) whenIdle(() => void fetch(route).then(fetchNext, () => {}))
  }
  whenIdle(() => void loadDialogs().then(fetchNext, () => {}))
}
