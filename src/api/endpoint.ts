import type { ApiResponse } from '@/types'
import { LIMIT } from '@/utils/failures'
import { bases, request, type RequestKey, type RequestOptions } from './client'

/** `T` is the type of the answer's `data`, `Extra` that of the fields beside `data`. */
export interface Endpoint<T = unknown, Extra = unknown> {
  (data?: object, options?: RequestOptions): Promise<ApiResponse<T> & Extra>
  /** The endpoint's path on the host of the back ends. */
  readonly path: string
}

type Path = `/${string}`

/** For requests such as payments and orders: if no answer comes, they fail after 15 seconds and not after 60. */
export const brief = { timeout: LIMIT }

// `NO_SIDE_EFFECTS` lets the bundler leave out the endpoints that nobody calls.

/* @__NO_SIDE_EFFECTS__ */
export function post<T = unknown, Extra = unknown>(
  url: Path,
  key: RequestKey = 'default',
  always?: RequestOptions,
): Endpoint<T, Extra> {
  const ask = (data?: object, options?: RequestOptions) => request<T, Extra>({ ...always, ...options, url, key, data })
  return Object.assign(ask, { path: bases[key] + url })
}

/* @__NO_SIDE_EFFECTS__ */
export function get<T = unknown, Extra = unknown>(
  url: Path,
  key: RequestKey = 'default',
  always?: RequestOptions,
): Endpoint<T, Extra> {
  const ask = (params?: object) => request<T, Extra>({ ...always, url, key, method: 'GET', params: { ...params } })
  return Object.assign(ask, { path: bases[key] + url })
}

/* @__NO_SIDE_EFFECTS__ */
export function lz<T = unknown, Extra = unknown>(url: Path, always?: RequestOptions): Endpoint<T, Extra> {
  return post(url, 'lz', always)
}
