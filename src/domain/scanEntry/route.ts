import { mayFollow } from '@/domain/start'
import { decode, pageUrl, readUrl, type Route } from '@/runtime'

function fromBase64Url(text: string): string | undefined {
  try {
    return atob(text.replaceAll('-', '+').replaceAll('_', '/'))
  } catch {
    return undefined
  }
}

/** The page that a printed code opens, read from its web address. Undefined if the app may not open this page. */
export function scannedPage(q = ''): string | undefined {
  const path = fromBase64Url(decode(q).split('/').at(-1)!) ?? ''
  if (!mayFollow(path)) return undefined
  const { route, query } = readUrl(path)
  return pageUrl(route as Route, { ...query, type: 1 })
}
