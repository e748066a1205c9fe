declare const numeric: unique symbol

/** A number as a back end sends it, perhaps as text. Read it with `num()`. */
export interface Numeric {
  readonly [numeric]: never
}

/** `T` with numbers or texts in place of `Numeric`. For code that writes such records itself, such as tests. */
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
   * Set by `mallClient.ts` when the mall has refused the member's token. `renewal`: no usable answer came when the app
   * renewed the token. `answer`: the request was sent again with a new token, but its answer got lost.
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
