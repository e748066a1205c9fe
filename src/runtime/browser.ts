import { pageUrl } from './url'
import type { Page } from './page'

/** What an entry of the browser's history belongs to: a page and its place among the entries. */
interface Entry {
  page: number
  at: number
}

const secrets = new Set(['token', 'appToken'])

const address = ({ route, query }: Page) =>
  `#${pageUrl(route, Object.fromEntries(Object.entries(query).filter(([key]) => !secrets.has(key))))}`

let at = (history.state as Entry | null)?.at ?? 0
let arrived: (() => void) | undefined
let steps: Promise<unknown> = Promise.resolve()

/** The browser travels in its own time; each change waits for those before it. */
const enqueue = (step: () => unknown) => void (steps = steps.then(step))

function travel(count: number): Promise<void> {
  return new Promise(resolve => {
    const late = setTimeout(() => arrived?.(), 500)
    arrived = () => {
      clearTimeout(late)
      arrived = undefined
      resolve()
    }
    history.go(count)
  })
}

export const addEntry = (page: Page) =>
  enqueue(() => history.pushState({ page: page.id, at: ++at } satisfies Entry, '', address(page)))

export const replaceEntry = (page: Page) =>
  enqueue(() => history.replaceState({ page: page.id, at } satisfies Entry, '', address(page)))

export function leaveEntries(count: number): void {
  if (count > 0) {
    enqueue(() => {
      at -= count
      return travel(-count)
    })
  }
}

interface Travels {
  /** To the page of that number; false: it is to stay where it was. */
  toPage: (page: number) => boolean | undefined
  /** Forward to an address whose page is gone; the entry becomes that of the page given back. */
  forward: (url: string) => void
  /** To an address that no living page belongs to. */
  elsewhere: (url: string) => void
}

/** The browser's back button is the phone's back key. */
export function followBrowser({ toPage, forward, elsewhere }: Travels): void {
  addEventListener('popstate', ({ state }: PopStateEvent) => {
    if (arrived) return arrived()
    const entry = state as Entry | null
    const url = location.hash.slice(1)
    if (!entry) return elsewhere(url)
    const distance = entry.at - at
    const stays = toPage(entry.page)
    if (stays === false) return enqueue(() => travel(-distance))
    at = entry.at
    if (stays === undefined) (distance > 0 ? forward : elsewhere)(url)
  })
}
