import { num, type Readable } from './values'

/** Makes the reader of a table of labels whose keys are the numbers that back ends send. */
export const labels =
  (table: Record<number, string>, other = '') =>
  (value: Readable): string =>
    table[num(value, NaN)] ?? other
