import dayjs from 'dayjs'
import type { AreaStore } from '@/types'
import { minuteOfDay } from '@/utils/dates'
import { num } from '@/utils/values'

/** Whether it is now between two times of day ("HH:mm"), both included; they may lie around midnight. */
export function isWithinHours(openTime: string, closeTime: string): boolean {
  const now = minuteOfDay(dayjs().format('HH:mm'))
  const [open, close] = [minuteOfDay(openTime), minuteOfDay(closeTime)]
  return open < close ? open <= now && now <= close : now >= open || now <= close
}

/** Whether a store rests now. Without hours it counts as open unless it says that it rests. */
export function getStoreBusinessStatus(
  store: Pick<AreaStore, 'businessStatus' | 'openType' | 'openTime' | 'closeTime'>,
): boolean {
  const { businessStatus, openTime, closeTime } = store
  if (num(businessStatus) === 1) return true
  if (num(store.openType) !== 1 || !openTime || !closeTime) return false
  return businessStatus == null || num(businessStatus) !== 0 || !isWithinHours(openTime, closeTime)
}
