/*
 * Checks that a page of rows is read under either set of names, that an empty `content` gives way
 * to `records`, and that missing data gives no rows.
 */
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
])('a list gets its rows and number of pages, whatever the back end calls them: %j', (data, rows) => {
  expect(records({ data } as never)).toEqual(rows)
})
