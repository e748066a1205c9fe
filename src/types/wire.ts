declare const numeric: unique symbol

/** A number as a back end sends it: perhaps as text. Read it with `num()`. */
export interface Numeric {
  readonly [numeric]: never
}

/** The other side of a record: what a back end may put where the app reads a `Numeric`. */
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
  /** Added by the mall's client: the token was refused, and then its renewal got lost, or the answer to the second try. */
  lost?: 'renewal' | 'answer'
}

/** One page of a list; some endpoints use the second pair of names. */
export interface PageResult<T> {
  records?: T[]
  pages?: Numeric
  total?: Numeric
  current?: Numeric
  content?: T[]
  totalPages?: Numeric
}

/** Where a page of a mall list stands. */
export interface MallPagination {
  current?: Numeric
  pageSize?: Numeric
  total?: Numeric
}

export interface MallPage<T> {
  list?: T[]
  pagination?: MallPagination
}
