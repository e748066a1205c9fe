declare const numeric: unique symbol

/** A number as a back end sends it, perhaps as text. Read it with `num()`. */
export interface Numeric {
  readonly [numeric]: never
}

/** A record as back ends send it, with a number or a text for each `Numeric`. For code that writes such records. */
export type Sent<T> = T extends Numeric
  ? number | string
  : T extends (infer Item)[]
    ? Sent<Item>[]
    : T extends object
      ? { [Key in keyof T]: Sent<T[Key]> }
      : T

export type Data = Record<string, unknown>

/** The answer body of the app back ends. */
export interface ApiResponse<T = unknown> {
  success?: boolean
  code?: Numeric
  msg?: string
  data?: T
  token?: string
}

/** The answer body of the mall back end. */
export interface MallResponse<T = unknown> {
  state?: number
  msg?: string
  data?: T
  /**
   * Set by the mall's client when the mall has refused the token: the answer to the renewal of the token got lost, or
   * the answer to the request that was then repeated.
   */
  lost?: 'renewal' | 'answer'
}

/** One page of a list. Some endpoints send `content` and `totalPages` in place of `records` and `pages`. */
export interface PageResult<T> {
  records?: T[]
  pages?: Numeric
  total?: Numeric
  current?: Numeric
  content?: T[]
  totalPages?: Numeric
}

/** The position of a page in a list of the mall. */
export interface MallPagination {
  current?: Numeric
  pageSize?: Numeric
  total?: Numeric
}

export interface MallPage<T> {
  list?: T[]
  pagination?: MallPagination
}
