import dayjs from 'dayjs'
import type { DateRange } from '@/utils/dateRanges'

const YEARS = 10

/** A month, such as "2024/02", from its first second to its last. */
export function monthPeriod(month: string, separator: '/' | '-'): DateRange {
  const day = dayjs(`${month}/01`)
  const [start, end] = [day, day.endOf('month')].map(date => date.format(`YYYY${separator}MM${separator}DD`))
  return [`${start} 00:00:00`, `${end} 23:59:59`]
}

/** The wheels of years and their months, up to the present one. */
export function monthWheels() {
  const now = dayjs()
  return Array.from({ length: YEARS }, (_, ago) => {
    const months = ago ? 12 : now.month() + 1
    const year = String(now.year() - ago)
    return {
      text: `${year}年`,
      value: year,
      children: Array.from({ length: months }, (_, index) => ({
        text: `${index + 1}月`,
        value: String(index + 1).padStart(2, '0'),
      })),
    }
  })
}
