import { records } from '@/api/answers'
import { getAreaStoreDetailApi, getAreaStorePageApi } from '@/api/lzApi'
import { findMemberPlace, useNearbyList, type NearbyListOptions } from '@/domain/location'
import { jump, pageUrl } from '@/runtime'
import { useRootStore } from '@/store'
import type { AreaStore, StoreDetail } from '@/types'
import type { Readable } from '@/utils/values'

/** Lists the stores near the member that are marked for display in the app. */
export const useNearbyStores = (filters: () => object | Promise<object>, options?: NearbyListOptions<AreaStore>) =>
  useNearbyList<AreaStore>(
    async request =>
      records(
        await getAreaStorePageApi({
          ...useRootStore().vuex_location,
          ...request,
          isGoods: 1,
          ...(await filters()),
        }),
      ),
    { limit: 5, keep: store => store.isOnlineDisplay === true, ...options },
  )

export async function findStore(storeId: Readable): Promise<StoreDetail | undefined> {
  const { lat, lng } = await findMemberPlace()
  return (await getAreaStoreDetailApi({ storeId, lat: String(lat), lng: String(lng) })).data
}

/** Opens the store's menu if the store takes orders in the app, otherwise the page about the store. */
export const openStore = ({ id, isOnlineOrder }: Pick<AreaStore, 'id' | 'isOnlineOrder'>): void =>
  jump(pageUrl(isOnlineOrder ? 'pagesShop/menu/index' : 'pagesShop/periphery/detail', { id }))
