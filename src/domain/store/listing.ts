import { getAreaStorePageApi } from '@/api/lzApi'
import { records } from '@/components/pagedList'
import { useNearbyList } from '@/domain/location'
import { jump, pageUrl } from '@/runtime'
import { useRootStore } from '@/store'
import type { AreaStore } from '@/types'

/** The stores around the member that may be listed. */
export const useNearbyStores = (filters: () => object, limit = 5) =>
  useNearbyList<AreaStore>(
    async page =>
      records(await getAreaStorePageApi({ ...useRootStore().vuex_location, ...page, isGoods: 1, ...filters() })),
    limit,
    store => store.isOnlineDisplay === true,
  )

/** Opens the menu of a store that takes orders in the app, and the page about any other. */
export const openStore = ({ id, isOnlineOrder }: Pick<AreaStore, 'id' | 'isOnlineOrder'>): void =>
  jump(pageUrl(isOnlineOrder ? 'pagesShop/menu/index' : 'pagesShop/periphery/detail', { id }))
