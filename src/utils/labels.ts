import { num, type Readable } from './values'

/** Gives a function that finds the label for a number from a back end, or `other` when the table has none. */
export const labels =
  (table: Record<number, string>, other = '') =>
  (value: Readable): string =>
    table[num(value, NaN)] ?? other
