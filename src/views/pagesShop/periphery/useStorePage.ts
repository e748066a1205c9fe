import { shallowRef, type Ref } from 'vue'
import { getCommentLabelApi, getStoreWaresPage } from '@/api/lzApi'
import { useRecord } from '@/components/pagedList'
import { findStore } from '@/domain/store'
import type { ReviewLevel, StoreWares } from '@/types'
import { within } from '@/utils/time'
import { listOf } from '@/utils/values'

const PATIENCE = 1000

/** A store with its table meals, the first few of its goods, and the scores and labels for its review form. */
export function useStorePage(storeId?: string) {
  const meals = shallowRef<StoreWares[]>([])
  const goods = shallowRef<StoreWares[]>([])
  const levels = shallowRef<ReviewLevel[]>([])

  /** Fills a part of the page with an answer. If the request fails, the page goes on without that part. */
  const fill = <T>(target: Ref<T[]>, answer: Promise<T[] | undefined>) =>
    answer.then(found => void (target.value = listOf(found)), console.error)

  const findGoods = async (request: object) => (await getStoreWaresPage({ storeId, page: 1, ...request })).data?.records

  const { record: store, frame } = useRecord(async () => {
    void fill(
      levels,
      getCommentLabelApi({ storeId }).then(({ data }) => data),
    )
    const sections = Promise.all([
      fill(meals, findGoods({ type: '4000', limit: 100 })),
      fill(goods, findGoods({ limit: 3 })),
    ])
    // Waits a second at most for meals and goods: they stand above the rest of the page, which would otherwise jump.
    const [found] = await Promise.all([findStore(storeId), within(PATIENCE, sections, () => {})])
    return found
  })

  return { store, frame, meals, goods, levels }
}
