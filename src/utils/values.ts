import type { Data, Numeric } from '@/types'

export type Readable = Numeric | number | string | boolean | null | undefined

/** Reads a number that may have come as text; `fallback` stands for an absent or unreadable one. */
export function num(value: Readable, fallback = 0): number {
  if (value === null || value === undefined || value === '') return fallback
  const read = Number(value)
  return Number.isNaN(read) ? fallback : read
}

/** A number as records from a back end hold it. */
export const numeric = (value: number | string): Numeric => value as unknown as Numeric

/** Whether a text reads as a number; the empty one does not. */
export const isNumeric = (text: string): boolean => text.trim() !== '' && !Number.isNaN(Number(text))

/** Whether there is something to show: 0 is, and an empty text, false and NaN are not. */
export const hasValue = (value: unknown): boolean => Boolean(value) || value === 0

export const isRecord = (value: unknown): value is Data =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/** Reads what an answer names a list; whatever else came in its place counts as an empty one. */
export const listOf = <T>(value: T[] | null | undefined): T[] => (Array.isArray(value) ? value : [])

/** The same for whoever concludes something from what isn't in it: no list is no empty one. */
export const toldList = <T>(value: T[] | null | undefined): T[] | undefined =>
  Array.isArray(value) ? value : undefined

/** Reads what an answer names a text; it may have come as a number, or not at all. */
export const textOf = (value: Readable): string => String(value ?? '')

/** The name of a yes or no. */
const FLAG = /^is(?!sue)/

/**
 * What is `null` in an answer isn't there: neither the field nor the element of a list. In lists whose places have a
 * meaning it leaves its place empty. Of a yes or no, such as `isInvitation`, the text "0" would count as a yes, and so
 * would an empty one where a component takes it.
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

/** Takes a web address apart; nothing when the text is none. */
export function readAddress(text: string): URL | undefined {
  try {
    return new URL(text)
  } catch {
    return undefined
  }
}

/** Reads JSON that a back end put into a text; what is no JSON gives the fallback, a value that is none passes. */
export function parseJson<T>(value: unknown, fallback: T): T {
  if (typeof value !== 'string') return (value as T) ?? fallback
  try {
    return (JSON.parse(value) as T) ?? fallback
  } catch {
    return fallback
  }
}
