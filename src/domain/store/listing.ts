import { getAreaStorePageApi } from '@/api/lzApi'
import { records, type PageRequest, type Rows } from '@/components/pagedList'
import { jump, pageUrl } from '@/runtime'
import { useRootStore } from '@/store'
import type { AreaStore } from '@/types'

/** Loads a page of the stores around the member, without those that aren't to be listed. */
export async function nearbyStores(filters: PageRequest & object): Promise<Rows<AreaStore>> {
  const page = records(await getAreaStorePageApi({ isGoods: 1, ...useRootStore().vuex_location, ...filters }))
  return { ...page, rows: page.rows.filter(store => store.isOnlineDisplay === true) }
}

/** Opens the menu of a store that takes orders in the app, and the page about any other. */
export const openStore = ({ id, isOnlineOrder }: Pick<AreaStore, 'id' | 'isOnlineOrder'>): void =>
  jump(pageUrl(isOnlineOrder ? 'pagesShop/menu/index' : 'pagesShop/periphery/detail', { id }))
