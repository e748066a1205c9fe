import { ref, shallowRef, watch } from 'vue'
import { records } from '@/api/answers'
import { getOrderCommentCountApi, getOrderCommentLabelApi, getOrderCommentPageApi } from '@/api/lzApi'
import { usePagedList } from '@/components/pagedList'
import { onLoad, onReachBottom, usePage } from '@/runtime'
import type { ReviewLabelCount, ReviewSummary } from '@/types'
import { listOf, num } from '@/utils/values'

const MANY = 200
const FEW = 5

/** The reviews of a store. If there are many, only the first few show until the member asks for all. */
export function useStoreReviews(storeId?: string) {
  const page = usePage()
  const summary = shallowRef<ReviewSummary>()
  const labels = shallowRef<ReviewLabelCount[]>([])
  const isWhole = ref(false)
  const list = usePagedList(async request => records(await getOrderCommentPageApi({ storeId, ...request })), {
    limit: FEW,
    manual: true,
  })

  async function findSummary() {
    const { data } = await getOrderCommentCountApi({ storeId })
    summary.value = data
    if (data && num(data.count) < MANY) isWhole.value = true
  }

  const findLabels = async () => void (labels.value = listOf((await getOrderCommentLabelApi({ storeId })).data))

  function findOverview() {
    findSummary().catch(console.error)
    findLabels().catch(console.error)
  }

  function load() {
    findOverview()
    void list.reload()
  }
  onLoad(load)

  function showAll() {
    isWhole.value = true
    void list.more()
  }

  /**
   * Loads more reviews when the member reaches the end of the page. To be called by the component that shows the
   * reviews: until it is on the page, the end of the page isn't the end of the reviews.
   */
  function followBottom() {
    onReachBottom(isScrolled => isWhole.value && list.reachEnd(isScrolled))
    watch([isWhole, () => list.tableList], () => page.checkBottom(), { flush: 'post' })
  }

  return { summary, labels, findOverview, list, isWhole, showAll, followBottom, reload: load }
}
