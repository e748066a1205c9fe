import { computed, shallowRef, watch } from 'vue'
import { usePagedList } from '@/components/pagedList'
import { isMallOpen } from '@/domain/configuration'
import { fetchDecoSpecialGoods } from '@/domain/decoration'
import { useNearbyStores } from '@/domain/store'
import { onReachBottom } from '@/runtime'

const topicGoods = (topic: number) =>
  usePagedList(async () => ({ rows: await fetchDecoSpecialGoods(topic), more: false }))

/** The tabs of the ordering section, each with a list that loads when the member first comes to it. */
export function useOrdering() {
  const meals = useNearbyStores(() => ({ isLabel: 1, sort: 1, isCoupon: 1, isDriverHomeCoupon: 1 }))
  const love = { name: '司机暖心餐', goods: undefined }
  const tabs = [{ name: '行悦专区', goods: topicGoods(87) }, love, { name: '常规促销', goods: topicGoods(88) }]

  const active = shallowRef(isMallOpen() ? tabs[0] : love)
  const list = computed(() => active.value.goods ?? meals)
  const asked = new Set<object>()

  watch(
    list,
    chosen => {
      const failed = chosen.frame.failure && !chosen.frame.count
      if (asked.has(chosen) && !failed) return
      asked.add(chosen)
      void chosen.reload()
    },
    { immediate: true },
  )
  watch(isMallOpen, open => {
    if (!open) active.value = love
  })
  onReachBottom(() => list.value.more())

  return { tabs, active, list, meals }
}
