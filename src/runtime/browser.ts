import { delay } from '@/utils/time'
import type { Page } from './page'
import { isRoute, type Route } from './pages'
import type { Query } from './queries'
import { pageUrl, readUrl } from './url'

/** What the app stores in each entry of the browser's history. */
interface Entry {
  /** The position of the entry among those that the app has added. */
  at: number
  /** The id of the page that the entry belongs to. */
  page?: number
  /** The page was the lowest on the stack, so the forward button must not open it over other pages. */
  isLowest?: boolean
}

const secrets = new Set(['token', 'appToken'])

/** Builds an address for the history, without the tokens in its query and in the addresses that the query holds. */
function withoutSecrets(route: Route, query: Query): string {
  const kept = Object.entries(query).filter(([key, value]) => value !== undefined && !secrets.has(key))
  const values = kept.map(([key, value = '']) => {
    const further = readUrl(value)
    return [key, isRoute(further.route) ? withoutSecrets(further.route, further.query) : value]
  })
  return pageUrl<Route>(route, Object.fromEntries(values))
}

const address = ({ route, query }: Page) => `#${withoutSecrets(route, query)}`

/** The position of the current history entry. */
let at = 0
/** The position of the history entry that belongs to the lowest page on the stack. */
let bottom = 0
let arrived: (() => void) | undefined
let steps: Promise<unknown> = Promise.resolve()

/** Whether the app itself has written the browser's address, as after a reload; false for a link or a typed address. */
export const isOwnAddress = (): boolean => !!(history.state as Entry | null)?.page

/** The browser moves through its history asynchronously, so each change waits for those before it. */
const enqueue = (step: () => unknown) => void (steps = steps.then(step))

/** Prefers `navigation`, which skips the history entries that frames on a page have added. */
function go(distance: number): void {
  const { navigation } = window as { navigation?: Navigation }
  const entry = navigation?.entries()[navigation.currentEntry!.index + distance]
  if (entry) navigation.traverseTo(entry.key)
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

/**
 * Clears the history, so that back and forward don't lead to former pages. Goes back to the first entry and adds a new
 * one: the browser then drops all entries that came after the first. The page that opens next takes the new entry.
 */
export const dropEntries = () =>
  enqueue(async () => {
    await travelTo(0)
    at = bottom = 1
    history.pushState({ at } satisfies Entry, '')
  })

/**
 * Goes back by `count` entries, to a page that is no longer on the stack, such as one from before a reload. Opens that
 * page anew. Gives false when there is no such entry.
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
  /**
   * Called for the back key. Closes a popup or, if there is none, asks the page in view whether it may close. True when
   * the page stays open.
   */
  keepsBack: () => boolean
  /** Whether the back key ends the app on the page in view. */
  isRoot: () => boolean
  /** Goes back to a page by its id; false when that page is no longer open. */
  toPage: (page: number | undefined, slide: boolean) => boolean
  /** Reopens a page that the member has left with the back key. Gives false for a tab page, which it doesn't open. */
  forward: (url: string) => boolean
  /** Opens an address to which no open page belongs. */
  launch: (url: string) => void
}

/** If the back key doesn't end the app on a root page, a second press within this many milliseconds does. */
const ENDING = 2000

/** Follows the browser's back and forward buttons. The phone's back key is the browser's back button. */
export function followBrowser({ keepsBack, isRoot, toPage, forward, launch }: Travels): void {
  launchAnew = launch
  at = (history.state as Entry | null)?.at ?? 0
  if (!at) {
    at = 1
    // Adding an entry takes the browser a while, so the first page is drawn before.
    enqueue(() => delay(0))
    enqueue(() => {
      // The lowest page needs an entry below its own to notice the back key.
      const { href } = location
      history.replaceState({ at: 0 } satisfies Entry, '', '#')
      history.pushState({ at: 1 } satisfies Entry, '', href)
    })
  }
  bottom = at

  /** The back key on the lowest page ends the app or, if that page isn't a root page, opens the start page. */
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
    // An entry without a state is from the browser itself, for an address that the member has typed.
    at = entry ? entry.at : from + 1

    if (at < from && keepsBack()) return enqueue(() => travelTo(from))
    if (!at) return leaveLowest(from)
    if (entry && toPage(entry.page, !hasUAVisualTransition)) return
    if (entry && at > from && !entry.isLowest && forward(url)) return
    bottom = at
    launch(url)
  })
}
