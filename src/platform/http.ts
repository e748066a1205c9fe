import type { Data } from '@/types'
import { readAnswer } from '@/utils/values'

const TIMEOUT = 60_000

export interface HttpRequest {
  url: string
  method?: 'GET' | 'POST' | 'HEAD'
  /** The body of a POST: JSON, or form fields when the content type in `header` says so. */
  data?: Data
  /** The query. Fields that are null or undefined are left out. */
  params?: Data
  header?: Record<string, string>
  timeout?: number
  /** For lists whose positions have a meaning: turns each `null` into undefined. By default, it is removed instead. */
  keepsPlaces?: boolean
}

export interface HttpAnswer {
  statusCode: number
  /** The JSON body, parsed and cleaned by `readAnswer`, or the text when it isn't JSON. */
  data: unknown
}

/** The rejection of a request that got no answer. */
export interface HttpFailure {
  errMsg: string
  errCode: number
}

export interface Upload {
  url: string
  file: Blob
  fileName?: string
  /** The name of the form field that holds the file. */
  name?: string
  formData?: Record<string, string>
  header?: Record<string, string>
  timeout?: number
}

/** Set when the member leaves or reloads the app. Resolves only if the browser shows the same page again. */
let reopened: Promise<unknown> | undefined
globalThis.addEventListener?.('pagehide', () => {
  reopened = new Promise(resolve => addEventListener('pageshow', resolve, { once: true }))
})

const FORM = 'application/x-www-form-urlencoded'

function fields(data: Data): URLSearchParams {
  const present = Object.entries(data).filter(([, value]) => value !== undefined && value !== null)
  return new URLSearchParams(
    present.map(([key, value]) => [key, typeof value === 'object' ? JSON.stringify(value) : String(value)]),
  )
}

function withParams(url: string, params: Data = {}): string {
  const query = fields(params).toString()
  return query ? `${url}${url.includes('?') ? '&' : '?'}${query}` : url
}

function readBody(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}

async function send(
  url: string,
  init: RequestInit,
  { timeout = TIMEOUT, keepsPlaces }: Pick<HttpRequest, 'timeout' | 'keepsPlaces'>,
): Promise<HttpAnswer> {
  try {
    const answer = await fetch(url, { ...init, signal: AbortSignal.timeout(timeout) })
    return { statusCode: answer.status, data: readAnswer(readBody(await answer.text()), keepsPlaces) }
  } catch (error) {
    // A reload cuts requests off. Don't reject then: the caller might go on without the answer and start a payment.
    await reopened
    // Only the timeout aborts a request. Browsers name that error differently.
    const late = error instanceof DOMException
    throw { errMsg: late ? 'request:fail timeout' : 'request:fail', errCode: late ? 5 : 0 } satisfies HttpFailure
  }
}

/** The addresses of the GET and HEAD requests under way. */
const underWay = new Set<string>()

/**
 * While a request waits for its answer, the browser holds back a second request for the same address, to answer it from
 * the cache. So the second request goes past the cache. The first one doesn't, since the browser would then have to ask
 * a foreign host for permission first.
 */
function read(...[url, init, options]: Parameters<typeof send>): Promise<HttpAnswer> {
  if (underWay.has(url)) return send(url, { ...init, cache: 'no-store' }, options)
  underWay.add(url)
  return send(url, init, options).finally(() => underWay.delete(url))
}

export function http({
  url,
  method = 'GET',
  data = {},
  params,
  header = {},
  ...rest
}: HttpRequest): Promise<HttpAnswer> {
  const headers = new Headers(header)
  if (method !== 'POST') return read(withParams(url, params), { method, headers }, rest)
  if (!headers.has('content-type')) headers.set('content-type', 'application/json')
  const body = headers.get('content-type')!.startsWith(FORM) ? fields(data) : JSON.stringify(data)
  return send(withParams(url, params), { method, headers, body }, rest)
}

export function uploadFile({ url, file, fileName, name = 'file', formData = {}, header, timeout }: Upload) {
  const body = new FormData()
  for (const [key, value] of Object.entries(formData)) body.set(key, value)
  body.set(name, file, fileName)
  return send(url, { method: 'POST', headers: header, body }, { timeout })
}
