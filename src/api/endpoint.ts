import type { ApiResponse } from '@/types'
import { bases, request, type RequestKey, type RequestOptions } from './client'

/** `T` is the answer's `data`, `Extra` what stands beside it. */
export interface Endpoint<T = unknown, Extra = unknown> {
  (data?: object, options?: RequestOptions): Promise<ApiResponse<T> & Extra>
  /** Where it lies on the host of the back ends. */
  readonly path: string
}

type Path = `/${string}`

// The marks let the bundler leave out the endpoints that nobody calls.

/* @__NO_SIDE_EFFECTS__ */
export function post<T = unknown, Extra = unknown>(url: Path, key: RequestKey = 'default'): Endpoint<T, Extra> {
  const ask = (data?: object, options?: RequestOptions) => request<T, Extra>({ ...options, url, key, data })
  return Object.assign(ask, { path: bases[key] + url })
}

/* @__NO_SIDE_EFFECTS__ */
export function get<T = unknown, Extra = unknown>(url: Path, key: RequestKey = 'default'): Endpoint<T, Extra> {
  const ask = (params?: object) => request<T, Extra>({ url, key, method: 'GET', params: { ...params } })
  return Object.assign(ask, { path: bases[key] + url })
}

/* @__NO_SIDE_EFFECTS__ */
export function lz<T = unknown, Extra = unknown>(url: Path): Endpoint<T, Extra> {
  return post(url, 'lz')
}
