/*
 * Checks the start and end of each period against a set clock, with dates chosen where months
 * differ in length.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { readDate } from '@/utils/dates'
import { type Period, periodOf } from './periods'

afterEach(() => vi.useRealTimers())

// For three months back from 2026-05-31, counting starts at 1 February and adds 30 days, which
// gives 3 March. From 2024-02-29, a year back is 1 February 2023 plus 28 days, so 1 March.
it.each<[string, Period, string, string]>([
  ['2026-03-15T08:30:00', 'thisMonth', '2026-03-01 00:00:00', '2026-03-31 23:59:59'],
  ['2026-03-15T08:30:00', 'lastMonth', '2026-02-01 00:00:00', '2026-02-28 23:59:59'],
  ['2026-05-31T08:30:00', 'lastThreeMonth', '2026-03-03 00:00:00', '2026-05-31 08:30:00'],
  ['2026-07-03T08:30:00', 'lastHalfYear', '2026-01-01 00:00:00', '2026-07-03 08:30:00'],
  ['2024-02-29T08:30:00', 'lastOneYear', '2023-03-01 00:00:00', '2024-02-29 08:30:00'],
  ['2024-02-29T08:30:00', '', '', ''],
])('a member can list the recharges of a period: at %s, "%s" goes from %s to %s', (now, period, startTime, endTime) => {
  vi.useFakeTimers({ now: readDate(now).toDate() })
  expect(periodOf(period)).toEqual({ startTime, endTime })
})
