/*
 * Reloads two independent sets of figures whenever the store ref changes. Each request fills its
 * own ref and reports its own failure, so one can show without the other.
 */
import { shallowRef, watch, type Ref } from 'vue'
import { getStoreWriteOffSaleAPI, getStoreWriteOffTotalApi } from '@/api/lzApi'
import { tellFailure } from '@/platform/feedback'
import type { AreaStore, WriteOffSales, WriteOffTotals } from '@/types'
import { getCurrentDay } from '@/utils/dateRanges'
import { latest } from '@/utils/latest'

/** Today's sales of a store, and how many orders it has handed over or still has to. Undefined until they load. */
export function useFigures(store: Ref<AreaStore | undefined>) {
  const sales = shallowRef<WriteOffSales>()
  const totals = shallowRef<WriteOffTotals>()
  const [newestSales, newestTotals] = [latest(), latest()]

  watch(store, (current, former) => {
    // Another store's figures must not stay on show while the new ones load. If the same store is
    // merely loaded anew, its old figures remain until the answers replace them.
    if (current?.id !== former?.id) sales.value = totals.value = undefined
    if (!current) return
    const [startTime, endTime] = getCurrentDay()
    const request = { storeId: current.id, startTime, endTime }
    // An answer with undefined `data` becomes an empty object, which the page can tell from
    // figures that are still loading.
    newestSales(getStoreWriteOffSaleAPI(request), ({ data = {} }) => (sales.value = data)).catch(tellFailure)
    newestTotals(getStoreWriteOffTotalApi(request), ({ data = {} }) => (totals.value = data)).catch(tellFailure)
  })

  return { sales, totals }
}
