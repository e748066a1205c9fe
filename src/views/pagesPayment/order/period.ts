import { type DateRange, getMonth, months, recentYears } from '@/utils/dateRanges'
import { timeNow } from '@/utils/dates'

const YEARS = 10

/** A month, such as "2024/02", from its first second to its last. */
export const monthPeriod = (month: string, separator: '/' | '-'): DateRange =>
  getMonth(month.replace('/', '-')).map(time => time.replaceAll('-', separator)) as DateRange

/** The choices of a picker for year and month, up to the present month. */
export const monthWheels = () =>
  recentYears(YEARS).map((year, ago) => ({ ...year, children: ago ? months : months.slice(0, timeNow().month() + 1) }))
