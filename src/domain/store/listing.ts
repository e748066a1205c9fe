import { watch } from 'vue'
import { getAreaStorePageApi } from '@/api/lzApi'
import { records, usePagedList } from '@/components/pagedList'
import { jump, pageUrl } from '@/runtime'
import { useRootStore } from '@/store'
import type { AreaStore } from '@/types'

/** The stores around the member that may be listed; once more when it becomes known where the member is. */
export function useNearbyStores(filters: () => object, limit = 5) {
  const root = useRootStore()
  let asked = false

  const stores = usePagedList<AreaStore>(
    async page => {
      asked = true
      return records(await getAreaStorePageApi({ ...root.vuex_location, ...page, isGoods: 1, ...filters() }))
    },
    limit,
    store => store.isOnlineDisplay === true,
  )

  watch(
    () => root.vuex_location.posi === 'ok',
    () => asked && stores.refresh(),
  )
  return stores
}

/** Opens the menu of a store that takes orders in the app, and the page about any other. */
export const openStore = ({ id, isOnlineOrder }: Pick<AreaStore, 'id' | 'isOnlineOrder'>): void =>
  jump(pageUrl(isOnlineOrder ? 'pagesShop/menu/index' : 'pagesShop/periphery/detail', { id }))
