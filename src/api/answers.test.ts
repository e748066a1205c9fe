import { expect, test } from 'vitest'
import { records } from './answers'

test.each([
  [
    { records: [1], pages: '2' },
    { rows: [1], pages: 2 },
  ],
  [
    { content: [1], totalPages: 3 },
    { rows: [1], pages: 3 },
  ],
  [
    { content: [], records: [2], pages: 1 },
    { rows: [2], pages: 1 },
  ],
  [undefined, { rows: [], pages: 0 }],
])('reads %j', (data, rows) => {
  expect(records({ data } as never)).toEqual(rows)
})
