/*
 * Loads the balance and number of the member's gift cards and shares them between pages through an
 * app event.
 */
import { shallowRef } from 'vue'
import { getMyGiftCardStatsApi } from '@/api/lzApi'
import { appEvents, useAppEvent } from '@/utils/events'
import { lookUp } from '@/utils/failures'
import { latest } from '@/utils/latest'
import { num } from '@/utils/values'

/**
 * Asks the server directly and leaves the shared stats as they are. A failed request rejects.
 */
export const countGiftCards = async () => num((await getMyGiftCardStatsApi({})).data?.totalCount)

/**
 * Belongs to the module, so the refreshes of all pages go through the same instance.
 */
const newest = latest()

/** Balance and number of all the member's gift cards. A `refresh` on one page also updates the other pages. */
export function useGiftCardStats() {
  const stats = shallowRef<{ totalBalance: number; totalCount: number }>()
  const take = (found: typeof stats.value) => (stats.value = found)
  // `refresh` doesn't set `stats` itself: the page that asked gets its numbers through this event
  // too.
  useAppEvent('giftCardStatsUpdated', take)

  async function refresh() {
    const answer = lookUp(() => getMyGiftCardStatsApi({}))
    try {
      await newest(answer, ({ data }) =>
        appEvents.emit('giftCardStatsUpdated', {
          totalBalance: num(data?.totalBalance),
          totalCount: num(data?.totalCount),
        }),
      )
    } catch (error) {
      // After a failure `stats` keeps its earlier value, or stays undefined if nothing was loaded
      // yet.
      console.error('获取提货券统计失败:', error)
    }
  }

  return { stats, refresh }
}
