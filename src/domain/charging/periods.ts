import type { Dayjs } from 'dayjs'
import type { StationRuleCost } from '@/types'
import { dateFormat, type DateValue, readDate, timeNow } from '@/utils/dates'

export interface PricePeriod extends StationRuleCost {
  start: string
  end: string
  /** True when the prices of this period apply now. */
  checked: boolean
}

const sinceMidnight = (moment: Dayjs) => moment.diff(moment.startOf('day'))

/** Whether a price period applies `now`. Where two periods meet, the earlier applies. A period may pass midnight. */
function holds({ startTime, endTime }: StationRuleCost, first: boolean, now: number): boolean {
  const [start, end] = [sinceMidnight(readDate(startTime)), sinceMidnight(readDate(endTime))]
  const begun = first ? start <= now : start < now
  return end <= start ? begun || now <= end : begun && now <= end
}

/** Marks the price period that applies now. If none does, marks the first one. */
export function computedTime(periods: StationRuleCost[], now: DateValue = timeNow()) {
  const found = periods.findIndex((period, index) => holds(period, index === 0, sinceMidnight(readDate(now))))
  const currentIndex = Math.max(found, 0)
  const list = periods.map((period, index): PricePeriod => ({
    ...period,
    start: dateFormat(period.startTime, 'HH:mm'),
    end: dateFormat(period.endTime, 'HH:mm'),
    checked: index === currentIndex,
  }))
  return { list, currentIndex, nextIndex: (found + 1) % list.length || 0 }
}
