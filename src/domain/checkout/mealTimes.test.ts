/*
 * Checks which meal times are offered for given opening hours and a fixed present time. The helper
 * reduces each day to its first time, last time and number of hours. A day without any time left
 * is missing from the result.
 */
import { expect, it } from 'vitest'
import type { AreaStore } from '@/types'
import { readDate } from '@/utils/dates'
import { mealTimes } from './mealTimes'

const store = (openTime?: string, closeTime?: string) => ({ openType: openTime ? 1 : 0, openTime, closeTime }) as never

/** For each day: the date, the first and the last time that can be chosen, and the number of hours to choose from. */
const offered = (hours: AreaStore | AreaStore[], now: string) =>
  mealTimes([hours].flat(), readDate(now)).map(({ value, children = [] }) => {
    // The assertions hold because mealTimes drops days without hours and hours without minutes.
    const [first, last] = [children[0]!, children.at(-1)!]
    return [
      value,
      `${first.value}:${first.children![0]!.value}`,
      `${last.value}:${last.children!.at(-1)!.value}`,
      children.length,
    ]
  })

// In the last row, 01:15 leaves 01:20 to 02:00 and then 18:00 to 23:50. These are the hours 01, 02
// and 18 to 23, which makes 8.
it.each([
  [
    'open all day',
    store(),
    '2026-12-20T13:55',
    ['2026/12/20', '14:00', '23:50', 10],
    ['2026/12/21', '00:00', '23:50', 24],
  ],
  [
    'before it opens',
    store('08:30', '21:20'),
    '2026-12-20T06:00',
    ['2026/12/20', '08:30', '21:20', 14],
    ['2026/12/21', '08:30', '21:20', 14],
  ],
  [
    'with another store that opens later and closes earlier',
    [store('08:30', '21:20'), store('10:00', '20:00'), store()] as never,
    '2026-12-20T20:15',
    ['2026/12/21', '10:00', '20:00', 11],
  ],
  ['after it has closed', store('08:00', '21:30'), '2026-12-31T22:15', ['2027/01/01', '08:00', '21:30', 14]],
  [
    'past midnight',
    store('18:00', '02:00'),
    '2026-12-20T01:15',
    ['2026/12/20', '01:20', '23:50', 8],
    ['2026/12/21', '00:00', '23:50', 9],
  ],
])('a member can order a meal only for times when the store is open: %s', (_, hours, now, ...days) => {
  expect(offered(hours, now)).toEqual(days)
})
