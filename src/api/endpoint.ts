import type { ApiResponse } from '@/types'
import { LIMIT } from '@/utils/failures'
import { bases, request, type RequestKey, type RequestOptions } from './client'

/**
 * The names of a request's fields: those that it needs, and those that it may lack. Their values may be of any type, since
 * forms and records also hold numbers as text.
 */
export type Fields<Needed extends string, Optional extends string = never> = Record<Needed, unknown> &
  Partial<Record<Optional, unknown>>

/**
 * `T` is the type of the answer's `data`, and `Extra` that of the fields beside `data`. `Request` is `Fields<…>` for each
 * endpoint with which the app orders, pays, cancels or saves something: without a needed field, or with a misspelt one, the
 * request doesn't compile.
 */
export interface Endpoint<T = unknown, Request extends object = object, Extra = unknown> {
  (data?: Request, options?: RequestOptions): Promise<ApiResponse<T> & Extra>
  /** The endpoint's path on the host of the back ends. */
  readonly path: string
}

type Path = `/${string}`

/** For requests such as payments and orders: if no answer comes, they fail after 15 seconds and not after 60. */
export const brief = { timeout: LIMIT }

// `NO_SIDE_EFFECTS` lets the bundler leave out the endpoints that nobody calls.

/* @__NO_SIDE_EFFECTS__ */
export function post<T = unknown, Request extends object = object, Extra = unknown>(
  url: Path,
  key: RequestKey = 'default',
  always?: RequestOptions,
): Endpoint<T, Request, Extra> {
  const ask = (data?: Request, options?: RequestOptions) => request<T, Extra>({ ...always, ...options, url, key, data })
  return Object.assign(ask, { path: bases[key] + url })
}

/* @__NO_SIDE_EFFECTS__ */
export function get<T = unknown, Request extends object = object, Extra = unknown>(
  url: Path,
  key: RequestKey = 'default',
  always?: RequestOptions,
): Endpoint<T, Request, Extra> {
  const ask = (params?: Request) => request<T, Extra>({ ...always, url, key, method: 'GET', params: { ...params } })
  return Object.assign(ask, { path: bases[key] + url })
}

/* @__NO_SIDE_EFFECTS__ */
export function lz<T = unknown, Request extends object = object, Extra = unknown>(
  url: Path,
  always?: RequestOptions,
): Endpoint<T, Request, Extra> {
  return post(url, 'lz', always)
}
