/*
 * Checks the texts for a coupon's period and expiry against a clock that is stopped at a known
 * time.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { readDate } from '@/utils/dates'
import { couponDateFormat, expiryText } from './validity'

afterEach(() => void vi.useRealTimers())

// At 10:00 on 5 March, an end on 7 March at 10:00 is exactly 172,800 seconds away and still counts
// as soon.
it.each([
  ['2024-03-01 00:00:00', '2024-03-06 16:00:00', '剩余30小时0分可用'],
  ['2024-03-01 00:00:00', '2024-03-07 10:00:00', '剩余48小时0分可用'],
  ['2024-03-01 00:00:00', '2024-03-08 10:00:00', '2024-03-01 00:00至2024-03-08 10:00'],
  ['2024-03-01 00:00:00', '2024-03-05 09:59:59', '2024-03-01 00:00至2024-03-05 09:59'],
  ['2024-03-05 11:00:00', '2024-03-05 12:00:00', '2024-03-05 11:00至2024-03-05 12:00'],
])(
  'a coupon that is valid and ends soon shows the hours left, any other shows its dates: %s to %s',
  (start, end, text) => {
    vi.useFakeTimers({ now: readDate('2024-03-05 10:00').toDate() })
    expect(couponDateFormat([start, end])).toBe(text)
  },
)

// One month after 31 January 2027 is 28 February, so 1 March at 10:00 is a month, a day and two
// hours away.
it.each([
  ['2027-01-31 08:00', '2027-03-01 10:00:00', '1个月 1天 2小时后过期'],
  ['2027-01-31 08:00', '2028-02-29 08:05:00', '1年 1个月 5分钟后过期'],
  ['2027-01-31 08:00', '2027-01-31 08:00:40', '即将过期'],
  ['2027-01-31 08:00', '2027-01-31 08:00:00', '已过期'],
  ['2027-01-31 08:00', undefined, ''],
])('a coupon says in how much time it ends: from %s to %s, %s', (now, end, text) => {
  vi.useFakeTimers({ now: readDate(now).toDate() })
  expect(expiryText(end)).toBe(text)
})
