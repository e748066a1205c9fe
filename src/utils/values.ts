import type { Data, Numeric } from '@/types'

export type Readable = Numeric | number | string | boolean | null | undefined

/** Reads a number that may have come as text; `fallback` stands for an absent or unreadable one. */
export function num(value: Readable, fallback = 0): number {
  if (value === null || value === undefined || value === '') return fallback
  const read = Number(value)
  return Number.isNaN(read) ? fallback : read
}

/** Turns the type of a value into `Numeric`, the type of numbers in the records of back ends. */
export const numeric = (value: number | string): Numeric => value as unknown as Numeric

/** Whether a text reads as a number; the empty one does not. */
export const isNumeric = (text: string): boolean => text.trim() !== '' && !Number.isNaN(Number(text))

/** True when there is something to show. 0 counts as a value; an empty text, false and NaN don't. */
export const hasValue = (value: unknown): boolean => Boolean(value) || value === 0

export const isRecord = (value: unknown): value is Data =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/** Reads a field that should hold a list; gives an empty list when something else came in its place. */
export const listOf = <T>(value: T[] | null | undefined): T[] => (Array.isArray(value) ? value : [])

/** Like `listOf`, but gives undefined when no list came, for callers that conclude something from a missing row. */
export const toldList = <T>(value: T[] | null | undefined): T[] | undefined =>
  Array.isArray(value) ? value : undefined

/** Reads a field that should hold a text, but may have come as a number or not at all. */
export const textOf = (value: Readable): string => String(value ?? '')

/** Matches the names of boolean fields, such as `isInvitation`, but not `issue…`. */
const FLAG = /^is(?!sue)/

/**
 * Cleans the answer of a back end. Removes fields and list items that are `null`; with `keepsPlaces`, such an item
 * becomes undefined, so that the others keep their index. In boolean fields, "0" becomes 0, because the text would
 * count as true, and an empty text is removed, because Vue takes it for true in a boolean prop.
 */
export function readAnswer(value: unknown, keepsPlaces = false): unknown {
  if (Array.isArray(value))
    return value.filter(item => keepsPlaces || item !== null).map(item => readAnswer(item, keepsPlaces))
  if (!isRecord(value)) return value ?? undefined
  return Object.fromEntries(
    Object.entries(value).flatMap(([name, field]) => {
      const isFlag = FLAG.test(name)
      if (field === null || (isFlag && field === '')) return []
      return [[name, isFlag && field === '0' ? 0 : readAnswer(field, keepsPlaces)]]
    }),
  )
}

/** Parses a web address; gives undefined when the text isn't one. */
export function readAddress(text: string): URL | undefined {
  try {
    return new URL(text)
  } catch {
    return undefined
  }
}

/** Parses JSON that came as text; gives `fallback` when it is broken. A value that is no text comes back as it is. */
export function parseJson<T>(value: unknown, fallback: T): T {
  if (typeof value !== 'string') return (value as T) ?? fallback
  try {
    return (JSON.parse(value) as T) ?? fallback
  } catch {
    return fallback
  }
}
