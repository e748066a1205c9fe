import { hasConsent } from '@/domain/session'
import { decode, isRoute, pageUrl, readUrl, type Query } from '@/runtime'

const home = pageUrl('pages/home/index')
const consentPage = 'pagesExtras/login/privacyApp'
const startPages = ['pages/redirect/index', 'pages/transition/index', 'pagesLz/transition/index']

export const isStartPage = (route: string) => startPages.includes(route)

/**
 * Whether an address that came from outside may be followed while the app runs: start pages, and those that bring a
 * session along, could put another account in place of the member's.
 */
export function mayFollow(url: string): boolean {
  const { route, query } = readUrl(url)
  return isRoute(route) && !isStartPage(route) && !('token' in query || 'appToken' in query)
}

/** Takes encodings off a launch path only until its route can be read; the rest is the page's own. */
function readablePath(path: string): string | undefined {
  const { route } = readUrl(path)
  if (isRoute(route)) return isStartPage(route) ? undefined : `/${path.replace(/^\//, '')}`
  const decoded = decode(path)
  return decoded === path ? undefined : readablePath(decoded)
}

function wanted({ path, page }: Query<'pages/redirect/index'>): string {
  if (path) return readablePath(path) ?? home
  return page === 'userCenter' ? pageUrl('pages/mine/index') : home
}

/** The page that a launch ends on; the one that asks for consent comes before it and leads there. */
export function launchTarget(launch: Query<'pages/redirect/index'>): string {
  const path = wanted(launch)
  return hasConsent() || readUrl(path).route === consentPage ? path : pageUrl(consentPage, { path })
}
