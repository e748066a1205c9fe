import { isStartPage } from '@/domain/start'
import { decode, isRoute, pageUrl, readUrl } from '@/runtime'

function fromBase64Url(text: string): string | undefined {
  try {
    return atob(text.replaceAll('-', '+').replaceAll('_', '/'))
  } catch {
    return undefined
  }
}

/**
 * Reads the page that a printed code opens from the last segment of its web address.
 * Codes come from outside: one that names a start page or brings a session along opens nothing.
 */
export function scannedPage(q = ''): string | undefined {
  const path = fromBase64Url(decode(q).split('/').at(-1)!)
  const { route, query } = readUrl(path ?? '')
  if (!isRoute(route) || isStartPage(route) || 'token' in query || 'appToken' in query) return undefined
  return pageUrl(route, { ...query, type: 1 })
}
