import type { Dayjs, ManipulateType } from 'dayjs'
import { readDate, timeNow } from './dates'

export type DateRange = [start: string, end: string]

/** From the start of one day to the end of another. */
export const wholeDays = (start: Dayjs, end: Dayjs): DateRange => [
  start.format('YYYY-MM-DD 00:00:00'),
  end.format('YYYY-MM-DD 23:59:59'),
]

const ago = (amount: number, unit: ManipulateType) => timeNow().subtract(amount, unit)

export const getCurrentDay = () => wholeDays(timeNow(), timeNow())
export const getCurrentYesterday = () => wholeDays(ago(1, 'day'), ago(1, 'day'))
export const getLately7day = () => wholeDays(ago(7, 'day'), ago(1, 'day'))
export const getLately14day = () => wholeDays(ago(14, 'day'), ago(1, 'day'))
export const getLately30day = () => wholeDays(ago(1, 'month'), ago(1, 'day'))
export const getLatelyThreeMonth = () => wholeDays(ago(3, 'month'), timeNow())
export const getLatelySixMonth = () => wholeDays(ago(6, 'month'), timeNow())
export const getLatelyYear = () => wholeDays(ago(1, 'year'), timeNow())
export const getCurrentYear = () => wholeDays(timeNow().startOf('year'), timeNow().endOf('year'))

/** Monday and Sunday of the week that lies `ahead` weeks from now. */
function week(ahead: number): DateRange {
  const today = timeNow()
  const monday = today.subtract((today.day() + 6) % 7, 'day').add(ahead, 'week')
  return [monday.format('YYYY-MM-DD'), monday.add(6, 'day').format('YYYY-MM-DD')]
}

export const getLastWeek = (weeks: number) => week(-weeks)
export const getNextWeek = (weeks: number) => week(weeks)

/** A month ("YYYY-MM") from its first second to its last. */
export function getMonth(month: string): DateRange {
  const day = readDate(`${month}-01`)
  return wholeDays(day, day.endOf('month'))
}

/** This year and those before it, as options of a picker. */
export const recentYears = (count: number) =>
  Array.from({ length: count }, (_, ago) => {
    const value = String(timeNow().year() - ago)
    return { text: `${value}年`, value }
  })

/** The months of a year, as options of a picker; their values have two digits. */
export const months = Array.from({ length: 12 }, (_, index) => ({
  text: `${index + 1}月`,
  value: String(index + 1).padStart(2, '0'),
}))
