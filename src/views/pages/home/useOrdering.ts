/*
 * Builds three tabs around one shared name, `active`: each list gets a getter that compares its
 * own tab's name with it, and so learns whether it is in view.
 */
import { ref, watch } from 'vue'
import { usePagedList } from '@/components/pagedList'
import { isMallOpen } from '@/domain/configuration'
import { fetchDecoSpecialGoods } from '@/domain/decoration'
import { useNearbyStores } from '@/domain/store'

const MEALS = '司机暖心餐'

/** The tabs of the ordering section, each with a list that loads when the member first comes to it. */
export function useOrdering() {
  const active = ref(isMallOpen() ? '行悦专区' : MEALS)
  const inView = (name: string) => ({ active: () => active.value === name })

  const topicGoods = (name: string, topic: number) =>
    usePagedList(async () => ({ rows: await fetchDecoSpecialGoods(topic), more: false }), inView(name))

  const meals = useNearbyStores(() => ({ isLabel: 1, sort: 1, isCoupon: 1, isDriverHomeCoupon: 1 }), inView(MEALS))
  const goods: Record<string, ReturnType<typeof topicGoods>> = {
    行悦专区: topicGoods('行悦专区', 87),
    常规促销: topicGoods('常规促销', 88),
  }
  const tabs = ['行悦专区', MEALS, '常规促销']

  // Only closing the mall moves the member. If it opens later, they stay on their tab, and
  // `active` keeps its value.
  watch(isMallOpen, open => {
    if (!open) active.value = MEALS
  })

  return { tabs, active, goods, meals }
}
