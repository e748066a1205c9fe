import type { Dayjs } from 'dayjs'
import { ref } from 'vue'
import type { AreaStore } from '@/types'
import { minuteOfDay, timeNow } from '@/utils/dates'
import { num, textOf } from '@/utils/values'

/** Lets what is on show change with the time of day. */
const minute = ref(0)
setInterval(() => minute.value++, 60_000)

type Hours = Pick<AreaStore, 'businessStatus' | 'openType' | 'openTime' | 'closeTime'>

/** Whether a moment lies between two times of day ("HH:mm"), both included; they may lie around midnight. */
export function isWithinHours(openTime: string, closeTime: string, moment: Dayjs = timeNow()): boolean {
  const minute = minuteOfDay(moment.format('HH:mm'))
  const [open, close] = [minuteOfDay(openTime), minuteOfDay(closeTime)]
  return open < close ? open <= minute && minute <= close : minute >= open || minute <= close
}

/** Whether the hours of a store hold a moment; a store without any is always open. */
export const isOpenAt = ({ openType, openTime, closeTime }: Hours, moment?: Dayjs): boolean =>
  num(openType) !== 1 || !openTime || !closeTime || isWithinHours(openTime, closeTime, moment)

/** True while a store rests, not while it is open. Without hours it counts as open unless it says that it rests. */
export function getStoreBusinessStatus(store: Hours): boolean {
  const { businessStatus, openTime, closeTime } = store
  void minute.value
  if (num(businessStatus) === 1) return true
  if (num(store.openType) !== 1 || !openTime || !closeTime) return false
  return businessStatus == null || num(businessStatus) !== 0 || !isOpenAt(store)
}

/** The hours of a store as a text. */
export const hoursText = ({ openType, openTime, closeTime }: Hours): string =>
  num(openType) === 1 && (openTime || closeTime)
    ? `${textOf(openTime).slice(0, 5)} - ${textOf(closeTime).slice(0, 5)}`
    : '24小时营业'
