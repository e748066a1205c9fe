import { computed, shallowRef, toRef } from 'vue'
import { findStore, getStoreBusinessStatus } from '@/domain/store'
import { toast } from '@/platform/feedback'
import type { AreaStore } from '@/types'
import { dateFormat, isPast, readDate, timeNow } from '@/utils/dates'
import { optional } from '@/utils/failures'
import type { Readable } from '@/utils/values'
import { isMealTime } from './mealTimes'
import type { MealForm } from './useMealForm'

const SOON = 30

/** The time of the meal: soon, which needs all stores to be open now, or a time that the member chooses. */
export function useMealTime(form: MealForm, store: AreaStore, goods: { storeId?: Readable }[]) {
  const stores = shallowRef([store])
  const isBusiness = computed(() => !stores.value.some(getStoreBusinessStatus))
  const mealTime = toRef(form, 'mealTime')
  const chosen = () => mealTime.value && `${mealTime.value.day} ${mealTime.value.time}:00`
  if (isPast(chosen())) mealTime.value = undefined
  let soon = readDate(0)

  /** The time for the order. For "soon", it is 30 minutes after the first call. Once it has passed, it is set anew. */
  function reserveTime(): string | undefined {
    if (mealTime.value) return chosen()
    if (!isBusiness.value) return undefined
    if (soon.isBefore(timeNow())) soon = timeNow().add(SOON, 'minute')
    return soon.format('YYYY/MM/DD HH:mm:ss')
  }

  /**
   * Loads the order's stores anew and tells whether all of them are open when the member comes. If not, a toast asks
   * for another time. If the stores can't be loaded, this checks the opening hours that are already known.
   */
  async function checkTime(): Promise<boolean> {
    const ids = [...new Set(goods.map(({ storeId }) => storeId))]
    const found = (await optional(Promise.all(ids.map(findStore)))) ?? stores.value
    stores.value = found.map(store => store ?? {})
    const isFree = mealTime.value ? isMealTime(stores.value, readDate(chosen())) : isBusiness.value
    if (!isFree) toast(mealTime.value ? '该时间已不可选，请重新选择就餐时间' : '请选择就餐时间')
    return isFree
  }

  const label = computed(() =>
    mealTime.value ? `${dateFormat(mealTime.value.day, 'MM月DD日')} ${mealTime.value.time}` : '',
  )

  return { stores, isBusiness, mealTime, label, reserveTime, checkTime }
}

export type MealTime = ReturnType<typeof useMealTime>
