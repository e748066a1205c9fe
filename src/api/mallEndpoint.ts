import type { MallResponse } from '@/types'
import { type MallOptions, request } from './mallClient'

/** The types are those of `Endpoint`. */
export interface MallEndpoint<T = unknown, Request extends object = object, Extra = unknown> {
  /** `query` is for a POST that has a query besides the data in its body. `Request` names the fields of both. */
  (data?: Request, query?: Partial<Request>): Promise<MallResponse<T> & Extra>
  /** The endpoint's path on the host of the mall. */
  readonly path: string
}

type Path = `v${1 | 3}/${string}`

// `NO_SIDE_EFFECTS` lets the bundler leave out the endpoints that nobody calls.

/* @__NO_SIDE_EFFECTS__ */
export function get<T = unknown, Request extends object = object, Extra = unknown>(
  url: Path,
  options?: MallOptions,
): MallEndpoint<T, Request, Extra> {
  const ask = (data?: Request) => request<T, Extra>({ ...options, url, params: { ...data } })
  return Object.assign(ask, { path: `/${url}` })
}

/* @__NO_SIDE_EFFECTS__ */
export function post<T = unknown, Request extends object = object, Extra = unknown>(
  url: Path,
  options?: MallOptions,
): MallEndpoint<T, Request, Extra> {
  const ask = (data?: Request, query?: Partial<Request>) =>
    request<T, Extra>({ ...options, url, method: 'POST', data: { ...data }, params: { ...query } })
  return Object.assign(ask, { path: `/${url}` })
}
