import { hasConsent } from '@/domain/session'
import { decode, isRoute, pageTable, pageUrl, readUrl, startUrl, type Query, type Route } from '@/runtime'

const consentPage = 'pagesExtras/login/privacyApp'
const startPages = ['pages/redirect/index', 'pages/transition/index', 'pagesLz/transition/index']

export const isStartPage = (route: string) => startPages.includes(route)

/**
 * Whether the app may open an address from a scanned code or a web page. Refuses addresses that could log in to another
 * account, and pages that say something in the app's name, such as that a payment has succeeded.
 */
export function mayFollow(url: string): boolean {
  const { route, query } = readUrl(url)
  if (!isRoute(route) || isStartPage(route) || pageTable[route].ownWords || pageTable[route].fromOutside) return false
  return !('token' in query || 'appToken' in query)
}

/** The address that was open before a reload. The texts in its query come from the app, so the page may show them. */
let reopened: string | undefined
export const setReopened = (path?: string) => void (reopened = path)
export const isReopened = (path: string): boolean => path === reopened

function withoutWords(path: string, words: true | string[]): string {
  const { route, query } = readUrl(path)
  const kept = words === true ? [] : Object.entries(query).filter(([name]) => !words.includes(name))
  return pageUrl(route as Route, Object.fromEntries(kept))
}

/** Decodes the path of a launch until its route can be read. Further decoding would damage the values in its query. */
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

/** The page that a launch opens. Until the member agrees to the terms, this is the page that asks for their consent. */
export function launchTarget(launch: Query<'pages/redirect/index'>): string {
  const path = wanted(launch)
  // Without a `path`, don't hand on `startUrl()`: the configuration may change it while the member reads the terms.
  if (!hasConsent() && readUrl(path ?? '').route !== consentPage) return pageUrl(consentPage, { path })
  return path ?? startUrl()
}
