import { hasConsent } from '@/domain/session'
import { decode, isRoute, pageTable, pageUrl, readUrl, startUrl, type Query, type Route } from '@/runtime'

const consentPage = 'pagesExtras/login/privacyApp'
const startPages = ['pages/redirect/index', 'pages/transition/index', 'pagesLz/transition/index']

export const isStartPage = (route: string) => startPages.includes(route)

/**
 * Whether an address that came from outside may be followed while the app runs: start pages, and those that bring a
 * session along, could put another account in place of the member's, and some pages would say what the app never did.
 */
export function mayFollow(url: string): boolean {
  const { route, query } = readUrl(url)
  if (!isRoute(route) || isStartPage(route) || pageTable[route].ownWords || pageTable[route].fromOutside) return false
  return !('token' in query || 'appToken' in query)
}

/** The page that the app had open itself and opens again, after a reload for instance. Nobody has come for it. */
let reopened: string | undefined
export const setReopened = (path?: string) => void (reopened = path)
export const isReopened = (path: string): boolean => path === reopened

function withoutWords(path: string, words: true | string[]): string {
  const { route, query } = readUrl(path)
  const kept = words === true ? [] : Object.entries(query).filter(([name]) => !words.includes(name))
  return pageUrl(route as Route, Object.fromEntries(kept))
}

/** Takes encodings off a launch path only until its route can be read; the rest is the page's own. */
function readablePath(path: string): string | undefined {
  const { route } = readUrl(path)
  if (isRoute(route)) {
    if (isStartPage(route)) return undefined
    const { ownWords, fromOutside } = pageTable[route]
    const own = `/${path.replace(/^\//, '')}`
    if (isReopened(path)) return own
    return fromOutside ?? (ownWords ? withoutWords(path, ownWords) : own)
  }
  const decoded = decode(path)
  return decoded === path ? undefined : readablePath(decoded)
}

function wanted({ path, page }: Query<'pages/redirect/index'>): string | undefined {
  if (path) return readablePath(path)
  return page === 'userCenter' ? pageUrl('pages/mine/index') : undefined
}

/** The page that a launch ends on; the one that asks for consent comes before it and leads there. */
export function launchTarget(launch: Query<'pages/redirect/index'>): string {
  const path = wanted(launch)
  // Where a start ends, only the configuration tells, which may come while the terms are being read.
  if (!hasConsent() && readUrl(path ?? '').route !== consentPage) return pageUrl(consentPage, { path })
  return path ?? startUrl()
}
