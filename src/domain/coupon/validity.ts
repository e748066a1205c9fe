import { dateFormat, readDate, timeNow } from '@/utils/dates'

/** Says when a coupon can be used. In its last two days, gives the time that is left, otherwise its start and end. */
export function couponDateFormat([start, end]: [start?: string, end?: string]): string {
  const now = timeNow()
  const seconds = readDate(end).diff(now, 'second', true)
  if (now.diff(readDate(start)) >= 0 && seconds > 0 && seconds <= 172_800) {
    const minutes = Math.floor(seconds / 60)
    return `剩余${Math.floor(minutes / 60)}小时${minutes % 60}分可用`
  }
  return `${dateFormat(start, 'YYYY-MM-DD HH:mm')}至${dateFormat(end, 'YYYY-MM-DD HH:mm')}`
}

/** Says in how many years, months, days, hours and minutes a coupon expires. */
export function expiryText(end: string | undefined): string {
  const now = timeNow()
  const expiry = readDate(end)
  const months = expiry.diff(now, 'month')
  const minutes = expiry.diff(now.add(months, 'month'), 'minute')
  const parts = [
    [Math.floor(months / 12), '年'],
    [months % 12, '个月'],
    [Math.floor(minutes / 1440), '天'],
    [Math.floor(minutes / 60) % 24, '小时'],
    [minutes % 60, '分钟'],
  ] as const
  if (!expiry.isValid()) return ''
  if (!expiry.isAfter(now)) return '已过期'
  const text = parts.filter(([count]) => count).map(([count, unit]) => count + unit)
  return text.length ? `${text.join(' ')}后过期` : '即将过期'
}
