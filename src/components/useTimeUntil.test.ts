/*
 * Runs `useTimeUntil` on a fake clock that starts at noon, once with an end ten seconds ahead and
 * once with an end a minute ago. Both runs must have made three calls when the minute is over.
 * Then `endTime` moves, which must stop the old repeats and begin a new countdown.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope, nextTick, ref } from 'vue'
import { readDate } from '@/utils/dates'
import { useTimeUntil } from './useTimeUntil'

beforeEach(() => void vi.useFakeTimers({ now: readDate('2026-01-10 12:00:00').toDate() }))
afterEach(() => void vi.useRealTimers())

it.each(['2026-01-10 12:00:10', '2026-01-10 11:59:00'])(
  'after a countdown has ended, a page asks for news less and less often: end at %s',
  async first => {
    // As strings, both dates compare in order of time, so `isUp` below is true just for 11:59:00.
    const end = ref(first)
    const ended = vi.fn()
    const scope = effectScope()
    const left = scope.run(() => useTimeUntil(() => end.value, ended))!
    await vi.advanceTimersByTimeAsync(9000)
    const isUp = first < '2026-01-10 12'
    expect([left.value, ended.mock.calls.length]).toEqual(isUp ? [0, 2] : [1, 0])
    await vi.advanceTimersByTimeAsync(51_000)
    expect(ended.mock.calls.length).toBe(3)

    // The clock stands at 12:01:00 here, hence 29 minutes. The fourth call is due two seconds
    // after the new end, not at it.
    end.value = '2026-01-10 12:30:00'
    await nextTick()
    expect(left.value).toBe(29 * 60)
    await vi.advanceTimersByTimeAsync(29 * 60_000)
    expect(ended).toHaveBeenCalledTimes(3)
    await vi.advanceTimersByTimeAsync(3000)
    expect(ended).toHaveBeenCalledTimes(4)
    scope.stop()
  },
)
