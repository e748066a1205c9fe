import dayjs from 'dayjs'
import { dateFormat, readDate } from '@/utils/dates'

/** When a coupon can be used: the time left in its last two days, else its period. */
export function couponDateFormat([start, end]: [start?: string, end?: string]): string {
  const now = dayjs()
  const seconds = readDate(end).diff(now, 'second', true)
  if (now.diff(readDate(start)) >= 0 && seconds > 0 && seconds <= 172_800) {
    const minutes = Math.floor(seconds / 60)
    return `剩余${Math.floor(minutes / 60)}小时${minutes % 60}分可用`
  }
  return `${dateFormat(start, 'YYYY-MM-DD HH:mm')}至${dateFormat(end, 'YYYY-MM-DD HH:mm')}`
}
