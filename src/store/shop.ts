import { defineStore } from 'pinia'
import { getStorage, setStorage } from '@/platform/storage'
import type { PointsCoupon, PointsShop, PointsStore } from '@/types'

export const useShopStore = defineStore('shop', {
  state: () => ({
    /** The points shop. Requests to its back end name this shop, unless the caller names another one. */
    shop: getStorage<PointsShop>('shop') ?? {},
    /** The shop's stores near the member, the nearest first; undefined until they are loaded. */
    baseShopList: undefined as PointsStore[] | undefined,
    /** The coupons that an order can take and those that it can't, for the page on which the member chooses one. */
    couponObj: undefined as { usableList?: PointsCoupon[]; disabledList?: PointsCoupon[] } | undefined,
  }),
  actions: {
    setFatherShop(shop?: PointsShop | null) {
      if (!shop) return
      this.shop = shop
      setStorage('shop', shop)
    },
  },
})
