/*
 * Checks the bounds of a chosen month, including a leap year's February, and the months that the
 * picker offers.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { monthPeriod, monthWheels } from './period'

afterEach(() => vi.useRealTimers())

it.each([
  ['2024/02', '/', '2024/02/01 00:00:00', '2024/02/29 23:59:59'],
  ['2025/02', '-', '2025-02-01 00:00:00', '2025-02-28 23:59:59'],
] as const)(
  'a month that a member chooses includes all its days: %s with "%s" goes from %s to %s',
  (month, separator, ...period) => expect(monthPeriod(month, separator)).toEqual(period),
)

it('a member can’t choose a month that is still to come', () => {
  // The wheels read the clock, so it is set first. In March, this year offers three months and
  // last year all twelve.
  vi.useFakeTimers({ now: new Date('2026-03-31T12:00:00') })
  const [thisYear, lastYear] = monthWheels()
  expect([thisYear!.children.length, lastYear!.children.length]).toEqual([3, 12])
})
