import type { ApiResponse } from '@/types'
import { request, type RequestKey, type RequestOptions } from './client'

/** `T` is the answer's `data`, `Extra` what stands beside it. */
export type Endpoint<T = unknown, Extra = unknown> = (
  data?: object,
  options?: RequestOptions,
) => Promise<ApiResponse<T> & Extra>

type Path = `/${string}`

// The marks let the bundler leave out the endpoints that nobody calls.

/* @__NO_SIDE_EFFECTS__ */
export function post<T = unknown, Extra = unknown>(url: Path, key?: RequestKey): Endpoint<T, Extra> {
  return (data, options) => request({ ...options, url, key, data })
}

/* @__NO_SIDE_EFFECTS__ */
export function get<T = unknown, Extra = unknown>(url: Path, key?: RequestKey): Endpoint<T, Extra> {
  return params => request({ url, key, method: 'GET', params: { ...params } })
}

/* @__NO_SIDE_EFFECTS__ */
export function lz<T = unknown, Extra = unknown>(url: Path): Endpoint<T, Extra> {
  return post(url, 'lz')
}
