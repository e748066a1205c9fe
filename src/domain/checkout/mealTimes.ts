import type { Dayjs } from 'dayjs'
import { isOpenAt } from '@/domain/store'
import type { AreaStore } from '@/types'
import { timeNow } from '@/utils/dates'

export interface Choice {
  text: string
  value: string
  children?: Choice[]
}

const STEP = 10
const DAYS = 2

/** Whether `time` is still to come and all the stores are open then. */
export const isMealTime = (stores: AreaStore[], time: Dayjs, now = timeNow()): boolean =>
  time.isAfter(now) && stores.every(store => isOpenAt(store, time))

/** Lists the times of today and tomorrow at which all the stores are open: days with hours, and hours with minutes. */
export function mealTimes(stores: AreaStore[], now: Dayjs = timeNow()): Choice[] {
  const days = Array.from({ length: DAYS }, (_, ahead) => now.startOf('day').add(ahead, 'day'))
  return days
    .map(day => ({
      text: day.format('MM月DD日'),
      value: day.format('YYYY/MM/DD'),
      children: hoursOf(day, time => isMealTime(stores, time, now)),
    }))
    .filter(({ children }) => children.length)
}

function hoursOf(day: Dayjs, isOffered: (time: Dayjs) => boolean): Choice[] {
  const choice = (value: number) => ({ text: String(value).padStart(2, '0'), value: String(value).padStart(2, '0') })
  return Array.from({ length: 24 }, (_, hour) => ({
    ...choice(hour),
    children: Array.from({ length: 60 / STEP }, (_, step) => step * STEP)
      .filter(minute => isOffered(day.hour(hour).minute(minute)))
      .map(choice),
  })).filter(({ children }) => children.length)
}
