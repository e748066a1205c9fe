import dayjs, { type Dayjs, type ManipulateType } from 'dayjs'

export type DateRange = [start: string, end: string]

const wholeDays = (start: Dayjs, end: Dayjs): DateRange => [
  start.format('YYYY-MM-DD 00:00:00'),
  end.format('YYYY-MM-DD 23:59:59'),
]

const ago = (amount: number, unit: ManipulateType) => dayjs().subtract(amount, unit)

export const getCurrentDay = () => wholeDays(dayjs(), dayjs())
export const getCurrentYesterday = () => wholeDays(ago(1, 'day'), ago(1, 'day'))
export const getLately7day = () => wholeDays(ago(7, 'day'), ago(1, 'day'))
export const getLately14day = () => wholeDays(ago(14, 'day'), ago(1, 'day'))
export const getLately30day = () => wholeDays(ago(1, 'month'), ago(1, 'day'))
export const getLatelyThreeMonth = () => wholeDays(ago(3, 'month'), dayjs())
export const getLatelySixMonth = () => wholeDays(ago(6, 'month'), dayjs())
export const getLatelyYear = () => wholeDays(ago(1, 'year'), dayjs())
export const getCurrentYear = () => wholeDays(dayjs().startOf('year'), dayjs().endOf('year'))

/** Monday and Sunday of the week that lies so many weeks ahead. */
function week(ahead: number): DateRange {
  const today = dayjs()
  const monday = today.subtract((today.day() + 6) % 7, 'day').add(ahead, 'week')
  return [monday.format('YYYY-MM-DD'), monday.add(6, 'day').format('YYYY-MM-DD')]
}

export const getLastWeek = (weeks: number) => week(-weeks)
export const getNextWeek = (weeks: number) => week(weeks)
