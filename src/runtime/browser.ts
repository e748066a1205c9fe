import { delay } from '@/utils/time'
import type { Page } from './page'
import { isRoute, type Route } from './pages'
import type { Query } from './queries'
import { pageUrl, readUrl } from './url'

/** What the browser's history keeps of an entry: its place among those of the app, and its page. */
interface Entry {
  at: number
  page?: number
  /** The page was the lowest one, as those are that a link from outside opens. */
  isLowest?: boolean
}

const secrets = new Set(['token', 'appToken'])

/** The sessions that a page brings along stay out of the history, also those inside an address in its query. */
function withoutSecrets(route: Route, query: Query): string {
  const kept = Object.entries(query).filter(([key, value]) => value !== undefined && !secrets.has(key))
  const values = kept.map(([key, value = '']) => {
    const further = readUrl(value)
    return [key, isRoute(further.route) ? withoutSecrets(further.route, further.query) : value]
  })
  return pageUrl<Route>(route, Object.fromEntries(values))
}

const address = ({ route, query }: Page) => `#${withoutSecrets(route, query)}`

/** The places of the present entry and of the one that belongs to the lowest page of the stack. */
let at = 0
let bottom = 0
let arrived: (() => void) | undefined
let steps: Promise<unknown> = Promise.resolve()

/** Whether the app has written the address in the browser itself, and now starts or goes back there. */
export const isOwnAddress = (): boolean => !!(history.state as Entry | null)?.page

/** The browser travels in its own time; each change waits for those before it. */
const enqueue = (step: () => unknown) => void (steps = steps.then(step))

/** Frames on a page leave entries of their own; where the browser can, those are passed over. */
function go(distance: number): void {
  const { navigation } = window as { navigation?: Navigation }
  const entry = navigation?.entries()[navigation.currentEntry!.index + distance]
  if (entry) navigation!.traverseTo(entry.key)
  else history.go(distance)
}

function travelTo(place: number): Promise<void> | undefined {
  const distance = place - at
  if (!distance) return undefined
  at = place
  return new Promise(resolve => {
    const late = setTimeout(() => arrived?.(), 500)
    arrived = () => {
      clearTimeout(late)
      arrived = undefined
      resolve()
    }
    go(distance)
  })
}

export const addEntry = (page: Page) =>
  enqueue(() => history.pushState({ page: page.id, at: ++at } satisfies Entry, '', address(page)))

export const replaceEntry = (page: Page) =>
  enqueue(() => history.replaceState({ page: page.id, at, isLowest: at === bottom } satisfies Entry, '', address(page)))

export const leaveEntries = (count: number) => enqueue(() => travelTo(Math.max(bottom, at - count)))

/** Goes back to the entry of the lowest page. */
export const leaveAllEntries = () => enqueue(() => travelTo(bottom))

/** Puts one entry, for the page that opens next, in place of all others: a new one ends those that lie ahead of it. */
export const dropEntries = () =>
  enqueue(async () => {
    await travelTo(0)
    at = bottom = 1
    history.pushState({ at } satisfies Entry, '')
  })

/**
 * Goes back to an entry below that of the lowest page: after a reload the pages of such entries are gone, and theirs opens
 * anew. False when there is none.
 */
export function reopenFormer(count: number): boolean {
  const place = at - count
  if (place < 1) return false
  enqueue(async () => {
    await travelTo(place)
    bottom = place
    launchAnew(location.hash.slice(1))
  })
  return true
}
let launchAnew: Travels['launch']

interface Travels {
  /** Whether the page in view, or a popup on it, has use for the back key. */
  keepsBack: () => boolean
  /** Whether the back key ends the app on the page in view. */
  isRoot: () => boolean
  /** Back to an open page; false when it is open no more. */
  toPage: (page: number | undefined, slide: boolean) => boolean
  /** Forward to an address that was left; false when it doesn't open over other pages. */
  forward: (url: string) => boolean
  /** To an address that no open page belongs to. */
  launch: (url: string) => void
}

/** How long the back key that was to end the app counts: where the browser keeps the app open, a second one ends it. */
const ENDING = 2000

/** The browser's back button is the phone's back key. */
export function followBrowser({ keepsBack, isRoot, toPage, forward, launch }: Travels): void {
  launchAnew = launch
  at = (history.state as Entry | null)?.at ?? 0
  if (!at) {
    at = 1
    // The browser takes its time for a new entry: the first page is drawn before.
    enqueue(() => delay(0))
    enqueue(() => {
      // The lowest page needs an entry below its own to notice the back key.
      const { href } = location
      history.replaceState({ at: 0 } satisfies Entry, '', '#')
      history.pushState({ at: 1 } satisfies Entry, '', href)
    })
  }
  bottom = at

  /** The back key on the lowest page ends the app, or leads home from where it doesn't. */
  function leaveLowest(from: number) {
    const ends = isRoot()
    if (ends) {
      history.back()
      enqueue(() => delay(ENDING))
    }
    enqueue(() => travelTo(from))
    if (!ends) launch('')
  }

  addEventListener('popstate', ({ state, hasUAVisualTransition }) => {
    const entry = state as Entry | null
    if (entry && arrived) return arrived()
    const from = at
    const url = location.hash.slice(1)
    // For an address that is typed the browser makes an entry itself.
    at = entry ? entry.at : from + 1

    if (at < from && keepsBack()) return enqueue(() => travelTo(from))
    if (!at) return leaveLowest(from)
    if (entry && toPage(entry.page, !hasUAVisualTransition)) return
    if (entry && at > from && !entry.isLowest && forward(url)) return
    bottom = at
    launch(url)
  })
}
