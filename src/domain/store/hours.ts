import type { Dayjs } from 'dayjs'
import { ref } from 'vue'
import type { AreaStore } from '@/types'
import { minuteOfDay, timeNow } from '@/utils/dates'
import { num, textOf } from '@/utils/values'

/** Changes every minute. `getStoreBusinessStatus` reads it, so that pages notice when a store opens or closes. */
const minute = ref(0)
setInterval(() => minute.value++, 60_000)

type Hours = Pick<AreaStore, 'businessStatus' | 'openType' | 'openTime' | 'closeTime'>

/** Whether a moment lies between two times of day ("HH:mm"), both included. The second may be after midnight. */
export function isWithinHours(openTime: string, closeTime: string, moment: Dayjs = timeNow()): boolean {
  const minute = minuteOfDay(moment.format('HH:mm'))
  const [open, close] = [minuteOfDay(openTime), minuteOfDay(closeTime)]
  return open < close ? open <= minute && minute <= close : minute >= open || minute <= close
}

/** Whether a moment is within the opening hours of a store. A store without opening hours is always open. */
export const isOpenAt = ({ openType, openTime, closeTime }: Hours, moment?: Dayjs): boolean =>
  num(openType) !== 1 || !openTime || !closeTime || isWithinHours(openTime, closeTime, moment)

/** True while a store is closed. A store without opening hours counts as open unless its `businessStatus` is 1. */
export function getStoreBusinessStatus(store: Hours): boolean {
  const { businessStatus, openTime, closeTime } = store
  void minute.value
  if (num(businessStatus) === 1) return true
  if (num(store.openType) !== 1 || !openTime || !closeTime) return false
  return businessStatus == null || num(businessStatus) !== 0 || !isOpenAt(store)
}

/** The opening hours of a store as a text. */
export const hoursText = ({ openType, openTime, closeTime }: Hours): string =>
  num(openType) === 1 && (openTime || closeTime)
    ? `${textOf(openTime).slice(0, 5)} - ${textOf(closeTime).slice(0, 5)}`
    : '24小时营业'
