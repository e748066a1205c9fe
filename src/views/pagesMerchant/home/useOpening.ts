import { ref, watch, type Ref } from 'vue'
import { getUserStoreAPI, updateStoreStatusAPI } from '@/api/lzApi'
import { getStoreBusinessStatus } from '@/domain/store'
import { succeeds } from '@/platform/feedback'
import { useBusy, useLateReturn } from '@/runtime'
import type { AreaStore } from '@/types'
import { orArrived } from '@/utils/failures'
import { listOf, num } from '@/utils/values'

const [OPEN, RESTING] = [0, 1]

const hasHours = ({ openType, openTime, closeTime }: AreaStore) => num(openType) === 1 && !!openTime && !!closeTime

async function isIn(storeId: AreaStore['id'], status: number): Promise<boolean> {
  const store = listOf((await getUserStoreAPI({})).data).find(({ id }) => id === storeId)
  return num(store?.businessStatus, NaN) === status
}

/** Whether the store is open, and the switch for it. */
export function useOpening(store: Ref<AreaStore | undefined>) {
  const isOpen = ref(false)
  /** The request that closes a store outside its hours. The switch waits for its end, since it could undo a tap. */
  let closing: Promise<unknown> | undefined

  watch(store, current => {
    if (!current) return
    isOpen.value = !getStoreBusinessStatus(current)
    // Tells the back end when a store is outside its hours, so that customers see it as closed.
    if (!isOpen.value && hasHours(current))
      closing = updateStoreStatusAPI({ storeId: current.id, status: RESTING }).catch(console.error)
  })

  const returnLate = useLateReturn()
  const { run: toggleSwitch } = useBusy(async () => {
    const { id } = store.value!
    isOpen.value = !isOpen.value
    const status = isOpen.value ? OPEN : RESTING
    await closing
    const isKept = await succeeds(() =>
      orArrived(updateStoreStatusAPI({ storeId: id, status }), () => isIn(id, status)),
    )
    // Set the switch again: the store may have loaded anew meanwhile, still with its former state.
    if (store.value?.id === id) isOpen.value = isKept === (status === OPEN)
    returnLate()
  })

  return { isOpen, toggleSwitch }
}
