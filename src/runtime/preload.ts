import { whenIdle } from '@/utils/time'
import type { Route } from './pages'
import type { Screens } from './stack'

/** What is likely to be opened next from a page, by package. */
const next: { [From in Route]?: string[] } = {
  'pages/home/index': ['pagesLz'],
  'pages/mine/index': ['pagesMember', 'pagesInvoice', 'pagesExtras', 'pagesActivities', 'pagesMerchant'],
}

/** Fetches screens one after the other while the app has nothing else to do. */
export function preload(from: Route, screens: Screens): void {
  const packages = next[from] ?? []
  delete next[from]
  const routes = Object.keys(screens).filter(route => packages.some(name => route.startsWith(`${name}/`)))
  const fetchNext = () => {
    const route = routes.shift()
    if (route) whenIdle(() => void screens[route]!().then(fetchNext, () => {}))
  }
  fetchNext()
}
