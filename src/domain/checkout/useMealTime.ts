import dayjs from 'dayjs'
import { computed, ref } from 'vue'
import { getStoreBusinessStatus } from '@/domain/store'
import type { AreaStore } from '@/types'

const SOON = 30

/** When the member comes for the meal: soon, which needs an open store, or at a time that they choose. */
export function useMealTime(store: AreaStore) {
  const isBusiness = !getStoreBusinessStatus(store)
  const mealTime = ref<{ day: string; time: string }>()
  let soon = dayjs(0)

  /** What the order says; the time of a coming order stays until it has passed. */
  function reserveTime(): string | undefined {
    if (mealTime.value) return `${mealTime.value.day} ${mealTime.value.time}:00`
    if (!isBusiness) return undefined
    if (soon.isBefore(dayjs())) soon = dayjs().add(SOON, 'minute')
    return soon.format('YYYY/MM/DD HH:mm:ss')
  }

  const label = computed(() =>
    mealTime.value ? `${dayjs(mealTime.value.day).format('MM月DD日')} ${mealTime.value.time}` : '',
  )

  return { store, isBusiness, mealTime, label, reserveTime }
}

export type MealTime = ReturnType<typeof useMealTime>
