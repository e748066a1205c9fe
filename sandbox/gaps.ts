import { isRecord } from '@/utils/values'

/** What holds the rows of a paged answer. */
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

/** An answer with `null` for every list and record inside of its data, and among the rows of a list, with an empty one. */
export const withGaps = (answer: unknown): unknown =>
  isRecord(answer) ? { ...answer, data: gappy(answer.data) } : answer

const numbered = (data: unknown, keepsRows = true): unknown => {
  if (typeof data === 'string') return 7
  if (Array.isArray(data)) return keepsRows ? data.map(row => numbered(row, false)) : 7
  if (!isRecord(data)) return data
  return Object.fromEntries(Object.entries(data).map(([name, value]) => [name, numbered(value, rows.includes(name))]))
}

/** An answer with a number for every text inside of its data, and for every list that isn't that of its rows. */
export const withNumbers = (answer: unknown): unknown =>
  isRecord(answer) ? { ...answer, data: numbered(answer.data) } : answer
