import { loadDialogs } from '@/platform/feedback'
import { whenIdle } from '@/utils/time'
import type { Route } from './pages'
import type { Screens } from './stack'

/** What is likely to be opened next, by package. */
const likely = ['pagesLz']
const likelyFrom: { [From in Route]?: string[] } = {
  'pages/mine/index': ['pagesMember', 'pagesInvoice', 'pagesExtras', 'pagesActivities', 'pagesMerchant'],
}

const fetched = new Set<string>()

/** Fetches dialogs, then screens one after the other, while the app has nothing else to do. */
export function preload(from: Route, screens: Screens): void {
  // The start itself needs neither.
  if (from === 'pages/redirect/index') return
  const packages = likelyFrom[from] ?? likely
  const routes = Object.keys(screens).filter(
    route => !fetched.has(route) && packages.some(name => route.startsWith(`${name}/`)),
  )
  for (const route of routes) fetched.add(route)
  const fetchNext = () => {
    const route = routes.shift()
    if (route) whenIdle(() => void screens[route]!().then(fetchNext, () => {}))
  }
  whenIdle(() => void loadDialogs().then(fetchNext, () => {}))
}
