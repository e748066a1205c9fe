import { timeNow } from '@/utils/dates'

const HALF_YEAR = 183
const DAY = 'YYYY-MM-DD'

export const periodNames = {
  '': '全部',
  thisMonth: '本月',
  lastMonth: '上月',
  lastThreeMonth: '近3个月',
  lastHalfYear: '近半年',
  lastOneYear: '近一年',
}

export type Period = keyof typeof periodNames

/** The same day some months ago. If that month is too short, the day runs over: 2026-02-31 becomes 2026-03-03. */
function monthsBack(months: number): string {
  const now = timeNow()
  return now
    .startOf('month')
    .subtract(months, 'month')
    .add(now.date() - 1, 'day')
    .format(DAY)
}

/** The start and the end of a period. For "全部", both are empty. */
export function periodOf(name: Period): { startTime: string; endTime: string } {
  if (!name) return { startTime: '', endTime: '' }
  const now = timeNow()
  const wholeMonth = (month = now) => ({
    startTime: month.startOf('month').format(`${DAY} 00:00:00`),
    endTime: month.endOf('month').format(`${DAY} 23:59:59`),
  })
  if (name === 'thisMonth') return wholeMonth()
  if (name === 'lastMonth') return wholeMonth(now.subtract(1, 'month'))
  const starts = {
    lastThreeMonth: monthsBack(3),
    lastHalfYear: now.subtract(HALF_YEAR, 'day').format(DAY),
    lastOneYear: monthsBack(12),
  }
  return { startTime: `${starts[name]} 00:00:00`, endTime: now.format(`${DAY} HH:mm:ss`) }
}
