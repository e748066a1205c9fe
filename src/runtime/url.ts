import type { Route } from './pages'
import type { Query, QueryValues } from './queries'

/** Decodes once; a "%" that begins no escape stays as it is. */
export function decode(text: string): string {
  return text.replace(/(?:%[\da-f]{2})+/gi, escapes => {
    try {
      return decodeURIComponent(escapes)
    } catch {
      return escapes
    }
  })
}

export function queryText(query: QueryValues): string {
  return Object.entries(query)
    .filter(([, value]) => value !== undefined && value !== null)
    .map(([key, value]) => `${encodeURIComponent(key)}=${encodeURIComponent(String(value))}`)
    .join('&')
}

export function pageUrl<R extends Route>(route: R, query?: QueryValues<NoInfer<R>>): string {
  const text = queryText(query ?? {})
  return `/${route}${text && `?${text}`}`
}

/** A web address inside a query. It reaches up to the next blank: an "&" in it doesn't begin another value. */
const embeddedAddress = /https?:\/\/[^\s/$.?#].\S*/

function readQuery(text: string): Query {
  const whole = text.includes('?') ? text.replace(embeddedAddress, encodeURIComponent) : text
  const pairs = whole.split('&').filter(Boolean)
  return Object.fromEntries(
    pairs.map(pair => {
      const cut = pair.indexOf('=')
      return cut < 0 ? [decode(pair), ''] : [decode(pair.slice(0, cut)), decode(pair.slice(cut + 1))]
    }),
  )
}

/** Takes an address of the app apart, whether a page built it or it came from outside. */
export function readUrl(url: string): { route: string; query: Query } {
  const cut = url.indexOf('?')
  const path = cut < 0 ? url : url.slice(0, cut)
  return { route: path.trim().replace(/^\//, ''), query: cut < 0 ? {} : readQuery(url.slice(cut + 1)) }
}
