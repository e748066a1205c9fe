import { isRecord } from '@/utils/values'

/** The names of fields that hold the rows of a paged answer. */
const rows = ['records', 'content', 'list']

function gappy(data: unknown): unknown {
  if (Array.isArray(data)) return [null, {}, ...data.map(gappy)]
  if (!isRecord(data)) return data
  const fields = Object.entries(data).map(([name, value]) => {
    if (rows.includes(name)) return [name, gappy(value)]
    return [name, typeof value === 'object' ? null : value]
  })
  return Object.fromEntries(fields)
}

/**
 * An answer whose data has `null` in place of every list and record. The list of its rows stays, but begins with `null`
 * and an empty record.
 */
export const withGaps = (answer: unknown): unknown =>
  isRecord(answer) ? { ...answer, data: gappy(answer.data) } : answer

const numbered = (data: unknown, keepsRows = true): unknown => {
  if (typeof data === 'string') return 7
  if (Array.isArray(data)) return keepsRows ? data.map(row => numbered(row, false)) : 7
  if (!isRecord(data)) return data
  return Object.fromEntries(Object.entries(data).map(([name, value]) => [name, numbered(value, rows.includes(name))]))
}

/** An answer whose data has a number in place of every text, and of every list except its rows. */
export const withNumbers = (answer: unknown): unknown =>
  isRecord(answer) ? { ...answer, data: numbered(answer.data) } : answer
