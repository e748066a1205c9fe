/*
 * Compares what the date helpers give with fixed texts, on a faked clock. The range helpers read
 * the clock when they are called, so `at` has to set the present first. The expected UTC moments
 * hold only where local time is eight hours ahead of UTC.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import * as ranges from './dateRanges'
import { date, dateFormat, formatRemainingTime, isShowTime, readDate, timeType } from './dates'

const at = (time: string) => vi.setSystemTime(readDate(time).toDate())

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it.each([
  ['2024-03-05', '2024-03-04T16:00:00.000Z'],
  ['2024-03-05 08:30:00', '2024-03-05T00:30:00.000Z'],
  ['2024-03-05T08:30:00Z', '2024-03-05T08:30:00.000Z'],
])('a time from the back end counts as local time unless it names a zone: %s', (text, moment) => {
  expect(readDate(text).toISOString()).toBe(moment)
})

it('a missing date is left out, and doesn’t show as today', () => {
  // Zero counts as missing too, not as the first moment of 1970.
  for (const value of [undefined, null, '', 0, '待定']) {
    expect(dateFormat(value)).toBe('')
    expect(date(value)).toBe('-')
  }
  expect(date('2024-03-05 08:30:00', 'MM-DD HH:mm')).toBe('03-05 08:30')
})

it.each([
  ['2024-03-05 10:00:59', '还有0小时0分59秒截止'],
  ['2024-03-06 11:02:03', '还有1小时2分3秒截止'],
  ['2024-03-06 10:00:00', '还有0小时0分0秒截止'],
  ['2024-03-05 10:00:00', '已超时'],
  ['2024-03-01 10:00:00', '已超时'],
])(
  'the time left until a deadline is shown in hours, minutes and seconds, without whole days: %s',
  (deadline, text) => {
    // A deadline exactly a day away shows zeros but isn't overdue; one that equals the present is.
    at('2024-03-05 10:00:00')
    expect(formatRemainingTime(deadline)).toBe(text)
  },
)

it('a chat message shows its time if it came more than three minutes after the last', () => {
  const previous = '2024-03-05 10:00:00'
  expect(isShowTime(previous, '2024-03-05 10:03:00')).toBe(false)
  // One millisecond past the limit; exactly three minutes still gives false.
  expect(isShowTime(previous, readDate(previous).valueOf() + 180_001)).toBe(true)
})

it('a number of milliseconds is shown as a time of day', () => {
  // 25 hours and 62 seconds: the full day drops out, which leaves 1 hour, 1 minute and 2 seconds.
  expect(timeType((25 * 3600 + 62) * 1000)).toBe('01:01:02')
})

describe('date ranges', () => {
  it('cover whole days', () => {
    at('2024-03-15 00:00:30')
    expect(ranges.getCurrentDay()).toEqual(['2024-03-15 00:00:00', '2024-03-15 23:59:59'])
    expect(ranges.getLately7day()).toEqual(['2024-03-08 00:00:00', '2024-03-14 23:59:59'])
    // Goes back one calendar month, not 30 days, and ends yesterday: here that makes 29 days.
    expect(ranges.getLately30day()).toEqual(['2024-02-15 00:00:00', '2024-03-14 23:59:59'])
    expect(ranges.getLatelyThreeMonth()).toEqual(['2023-12-15 00:00:00', '2024-03-15 23:59:59'])
    expect(ranges.getCurrentYear()).toEqual(['2024-01-01 00:00:00', '2024-12-31 23:59:59'])
  })

  // The Monday and the Sunday of one week. `day()` is 0 on Sunday, so (0 + 6) % 7 goes back six
  // days, to the 11th.
  it.each(['2024-03-11', '2024-03-17'])('count weeks from Monday to Sunday: today is %s', today => {
    at(today)
    expect(ranges.getLastWeek(1)).toEqual(['2024-03-04', '2024-03-10'])
    expect(ranges.getLastWeek(2)).toEqual(['2024-02-26', '2024-03-03'])
    expect(ranges.getNextWeek(1)).toEqual(['2024-03-18', '2024-03-24'])
  })
})
