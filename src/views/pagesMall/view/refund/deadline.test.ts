/*
 * Checks the wording of the time left and, on a fake clock, how often `refresh` runs once a
 * deadline has passed.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { effectScope, nextTick, shallowRef } from 'vue'
import type { AfterSale } from '@/types'
import { readDate } from '@/utils/dates'
import { numeric } from '@/utils/values'
import { afterSaleTimeLeft, useTimeLeft } from './deadline'

// 93,930 seconds are 86,400 + 7,200 + 300 + 30; the last 30 are dropped. 119 seconds hold one
// whole minute, below the minimum of two, so the text is empty.
test.each([
  [93_930, ' 1 天 2 小时 5 分钟 '],
  [86_400, ' 1 天 0 小时 0 分钟 '],
  [7200, ' 2 小时 0 分钟 '],
  [180, ' 3 分钟 '],
  [119, ''],
  [-5, ''],
])('the time left for a return is shown in days, hours and minutes: %i seconds', (seconds, text) =>
  expect(afterSaleTimeLeft(seconds)).toBe(text),
)

beforeEach(() => void vi.useFakeTimers({ now: readDate('2026-01-10 12:27:00').toDate() }))
afterEach(() => void vi.useRealTimers())

test('when the time for a return is up, the page asks for news less and less often', async () => {
  const afterSale = shallowRef<AfterSale>()
  // The state stays the same: the back end hasn't noticed yet that the time is up.
  const refresh = vi.fn(async () => void (afterSale.value = { ...afterSale.value }))
  // The scope stands in for a component, so that stopping it ends the countdown's effects.
  const scope = effectScope()
  const time = scope.run(() => useTimeLeft(afterSale, refresh))!
  afterSale.value = { deadline: '2026-01-10 12:30:45', state: numeric(201) }
  await nextTick()
  // 225 seconds remain; taking off the deadline's own 45 leaves 180.
  expect(time.value).toBe(' 3 分钟 ')
  await vi.advanceTimersByTimeAsync(3 * 60_000 + 45_000)
  expect(refresh).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(30_000)
  expect(refresh).toHaveBeenCalledTimes(3)
  await vi.advanceTimersByTimeAsync(600_000)
  // Ten minutes bring only three more calls, as many as the first 30 seconds did.
  expect(refresh).toHaveBeenCalledTimes(6)
  afterSale.value = { ...afterSale.value, state: numeric(202) }
  await vi.advanceTimersByTimeAsync(600_000)
  expect(refresh).toHaveBeenCalledTimes(6)
  scope.stop()
})
