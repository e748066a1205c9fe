import dayjs from 'dayjs'
import { computed, ref, shallowRef } from 'vue'
import { findStore, getStoreBusinessStatus } from '@/domain/store'
import { toast } from '@/platform/feedback'
import type { AreaStore } from '@/types'
import type { Readable } from '@/utils/values'

const SOON = 30

/** When the member comes for the meal: soon, which needs an open store, or at a time that they choose. */
export function useMealTime(known: AreaStore, storeId: Readable) {
  const store = shallowRef(known)
  const isBusiness = ref(!getStoreBusinessStatus(known))
  const mealTime = ref<{ day: string; time: string }>()
  let soon = dayjs(0)

  /** What the order says; the time of a coming order stays until it has passed. */
  function reserveTime(): string | undefined {
    if (mealTime.value) return `${mealTime.value.day} ${mealTime.value.time}:00`
    if (!isBusiness.value) return undefined
    if (soon.isBefore(dayjs())) soon = dayjs().add(SOON, 'minute')
    return soon.format('YYYY/MM/DD HH:mm:ss')
  }

  /** Looks at the store once more, which may have closed meanwhile; then the member has to choose a time. */
  async function settle(): Promise<boolean> {
    store.value = (await findStore(storeId).catch(console.error)) ?? store.value
    isBusiness.value = !getStoreBusinessStatus(store.value)
    const isKnown = !!reserveTime()
    if (!isKnown) toast('请选择就餐时间')
    return isKnown
  }

  const label = computed(() =>
    mealTime.value ? `${dayjs(mealTime.value.day).format('MM月DD日')} ${mealTime.value.time}` : '',
  )

  return { store, isBusiness, mealTime, label, reserveTime, settle }
}

export type MealTime = ReturnType<typeof useMealTime>
