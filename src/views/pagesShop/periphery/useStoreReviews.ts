import { ref, shallowRef, watch } from 'vue'
import { records } from '@/api/answers'
import { getOrderCommentCountApi, getOrderCommentLabelApi, getOrderCommentPageApi } from '@/api/lzApi'
import { usePagedList } from '@/components/pagedList'
import { onLoad, onReachBottom, usePage } from '@/runtime'
import type { ReviewLabelCount, ReviewSummary } from '@/types'
import { listOf, num } from '@/utils/values'

const MANY = 200
const FEW = 5

/** What members say about a store. Of many reviews the first few show until the member wants to see them all. */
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

  /** For the part of the page that shows them: before it is there, the end of the page isn't theirs. */
  function followBottom() {
    onReachBottom(isScrolled => isWhole.value && list.reachEnd(isScrolled))
    watch([isWhole, () => list.tableList], () => page.checkBottom(), { flush: 'post' })
  }

  return { summary, labels, findOverview, list, isWhole, showAll, followBottom, reload: load }
}
