import { afterEach, expect, it, vi } from 'vitest'
import { couponDateFormat } from './validity'

afterEach(() => void vi.useRealTimers())

it.each([
  ['2024-03-01 00:00:00', '2024-03-06 16:00:00', '剩余30小时0分可用'],
  ['2024-03-01 00:00:00', '2024-03-07 10:00:00', '剩余48小时0分可用'],
  ['2024-03-01 00:00:00', '2024-03-08 10:00:00', '2024-03-01 00:00至2024-03-08 10:00'],
  ['2024-03-01 00:00:00', '2024-03-05 09:59:59', '2024-03-01 00:00至2024-03-05 09:59'],
  ['2024-03-05 11:00:00', '2024-03-05 12:00:00', '2024-03-05 11:00至2024-03-05 12:00'],
])('a coupon from %s to %s', (start, end, text) => {
  vi.useFakeTimers({ now: new Date(2024, 2, 5, 10) })
  expect(couponDateFormat([start, end])).toBe(text)
})
