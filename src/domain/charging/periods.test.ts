/*
 * Sets the clock to chosen times of day and checks which price period `computedTime` marks as
 * current, which index it gives as next, and which times it shows.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { readDate } from '@/utils/dates'
import { computedTime } from './periods'

const periods = (...hours: [string, string][]) =>
  hours.map(([start, end]) => ({ startTime: `2020-01-01 ${start}:00`, endTime: `2020-01-01 ${end}:00` }))

const day = periods(['00:00', '08:00'], ['08:00', '20:00'], ['20:00', '00:00'])
/**
 * The second period ends at an earlier time of day than it starts, so it passes midnight: 03:00
 * belongs to it, being before 08:00.
 */
const night = periods(['08:00', '22:00'], ['22:00', '08:00'])

afterEach(() => void vi.useRealTimers())

// At 08:00:00 the period that is ending still applies. If no period covers 12:00, the first is
// marked and the next index is 0 too.
it.each([
  ['00:00:00', day, 0, 1],
  ['08:00:00', day, 0, 1],
  ['08:00:01', day, 1, 2],
  ['23:59:59', day, 2, 0],
  ['23:00:00', night, 1, 0],
  ['03:00:00', night, 1, 0],
  ['12:00:00', periods(['00:00', '08:00'], ['08:00', '09:00']), 0, 0],
  ['12:00:00', periods(['00:00', '00:00']), 0, 0],
  ['12:00:00', [], 0, 0],
])(
  'a driver sees which charging price applies now, and which comes next: case %#, at %s',
  (time, list, currentIndex, nextIndex) => {
    vi.useFakeTimers({ now: readDate(`2024-03-05 ${time}`).toDate() })
    const found = computedTime(list)
    expect(found).toMatchObject({ currentIndex, nextIndex })
    expect(found.list.map(period => period.checked)).toEqual(list.map((_, index) => index === currentIndex))
  },
)

it('a charging price says at which times of day it starts and ends', () => {
  expect(computedTime(day).list[1]).toMatchObject({ start: '08:00', end: '20:00' })
})
