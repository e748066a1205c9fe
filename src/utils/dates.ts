import dayjs, { type Dayjs } from 'dayjs'
import utc from 'dayjs/plugin/utc'
import { textOf } from './values'

export type DateValue = string | number | Date | Dayjs | null | undefined

dayjs.extend(utc)

/** Minutes that Beijing time is ahead of UTC. The back ends use Beijing time, whatever the phone's time zone is. */
const AHEAD = 480

const byTheirClocks = (moment: number) => dayjs(moment).utcOffset(AHEAD)

export const timeNow = (): Dayjs => byTheirClocks(Date.now())

/** Reads a moment; a text without a time zone is in Beijing time. An absent value gives an invalid date. */
export const readDate = (value: DateValue): Dayjs =>
  byTheirClocks(
    typeof value === 'string' && !/T.*(?:Z|[+-]\d\d:?\d\d)$/i.test(value)
      ? dayjs.utc(value).subtract(AHEAD, 'minute').valueOf()
      : dayjs(value ?? null).valueOf(),
  )

/** The date in Beijing at the time `value`, as a `Date` in the phone's time zone, which calendars and pickers use. */
export const calendarDay = (value: DateValue = timeNow()): Date => dayjs(dateFormat(value)).toDate()

function written(value: DateValue, pattern: string, absent: string): string {
  const moment = readDate(value || null)
  return moment.isValid() ? moment.format(pattern) : absent
}

export const dateFormat = (value: DateValue, pattern = 'YYYY-MM-DD'): string => written(value, pattern, '')

/** Like `dateFormat`, but gives "-" for an absent date. */
export const date = (value: DateValue, pattern = 'YYYY-MM-DD'): string => written(value, pattern, '-')

export const formatDate = (value: DateValue): string => dateFormat(value, 'YYYY年MM月DD日')

export const formatChatTime = (value: DateValue): string => dateFormat(value, 'YYYY年MM月DD日 HH:mm')

/** The date from a text that holds date and time, such as "2026-01-10 12:30:45". */
export const sub = (text: string | null | undefined): string => textOf(text).slice(0, 10)

export const calcTime = (text: string): number => readDate(text).valueOf()

/** The minutes since midnight of a time of day ("HH:mm"). */
export function minuteOfDay(time: string): number {
  const [hours, minutes] = textOf(time).split(':')
  return Number(hours) * 60 + Number(minutes)
}

/** Days from now until a moment, with fraction. */
export const timeDifference = (value: DateValue): number => readDate(value).diff(timeNow(), 'day', true)

/** True when a moment has passed; false when there is none. */
export const isPast = (value: DateValue): boolean => !!value && !readDate(value).isAfter(Date.now())

/** Milliseconds as "HH:mm:ss", without whole days. */
export const timeType = (milliseconds: number): string => new Date(milliseconds).toISOString().slice(11, 19)

/** The text for the time left before a deadline, without whole days. */
export function formatRemainingTime(deadline: DateValue): string {
  const seconds = readDate(deadline).diff(timeNow(), 'second')
  if (!(seconds > 0)) return '已超时'
  const [hours, minutes] = [Math.floor(seconds / 3600) % 24, Math.floor(seconds / 60) % 60]
  return `还有${hours}小时${minutes}分${seconds % 60}秒截止`
}

/** Whether a chat message shows its time: after a pause of more than three minutes. */
export const isShowTime = (previous: DateValue, current: DateValue): boolean =>
  readDate(current).diff(readDate(previous)) > 180_000
