/*
 * Checks when a store shows as closed, with the clock set to chosen times. It covers the limits of
 * the opening hours, hours that pass midnight, the `businessStatus` values, and a computed value
 * that has to change as time goes by.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { computed } from 'vue'
import type { AreaStore, Sent } from '@/types'
import { readDate } from '@/utils/dates'
import { getStoreBusinessStatus } from './hours'

/**
 * Sets the clock before asking, because the hours are compared with the current time. True means
 * closed.
 */
const rests = (store: Sent<AreaStore>, time = '12:00') => {
  vi.useFakeTimers({ now: readDate(`2024-03-05 ${time}`).toDate() })
  return getStoreBusinessStatus(store as AreaStore)
}

afterEach(() => void vi.useRealTimers())

// Both limits count as open. If the closing time isn't later than the opening time, the hours pass
// midnight: for 22:00 to 02:00, 00:30 is open because it is before the close.
it.each([
  ['08:00', '20:00', { '07:59': true, '08:00': false, '20:00': false, '20:01': true }],
  ['22:00', '02:00:00', { '21:59': true, '22:00': false, '00:30': false, '02:00': false, '02:01': true }],
  ['08:00', '00:00', { '07:59': true, '23:59': false }],
  ['00:00', '24:00', { '00:00': false, '23:59': false }],
])('a store shows as closed outside its opening hours: %s to %s', (openTime, closeTime, expected) => {
  for (const [time, resting] of Object.entries(expected))
    expect(rests({ businessStatus: 0, openType: 1, openTime, closeTime }, time), time).toBe(resting)
})

// A status of 1 closes a store in any case. A status of 2 closes it only if it has opening hours,
// and an empty one leaves the decision to the hours.
it('a store that is closed for a while shows as closed even during its opening hours', () => {
  const hours = { openType: '1', openTime: '08:00', closeTime: '20:00' }
  expect(rests({ ...hours, businessStatus: '1' })).toBe(true)
  expect(rests({ ...hours, businessStatus: '' })).toBe(false)
  expect(rests({ ...hours, businessStatus: 2 })).toBe(true)
  expect(rests({ openType: 1, businessStatus: 2 })).toBe(false)
  expect(rests({})).toBe(false)
})

it('a store that closes while the member is looking at it then shows as closed', async () => {
  vi.useFakeTimers({ now: readDate('2024-03-05 19:59').toDate() })
  // The module starts its interval when it is loaded. It has to be loaded again under the fake
  // clock, or advancing the time wouldn't move its minute counter.
  vi.resetModules()
  const hours = await import('./hours')
  const store = { openType: 1, openTime: '08:00', closeTime: '20:00' } as Sent<AreaStore> as AreaStore
  const resting = computed(() => hours.getStoreBusinessStatus({ ...store, businessStatus: 0 as never }))
  expect(resting.value).toBe(false)
  // Two minutes lead to 20:01. After one it would be 20:00, which still counts as open.
  vi.advanceTimersByTime(120_000)
  expect(resting.value).toBe(true)
})
