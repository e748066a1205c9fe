import { defineStore } from 'pinia'
import { getStorage, setStorage } from '@/platform/storage'
import type { PointsCoupon, PointsShop, PointsStore } from '@/types'

export const useShopStore = defineStore('shop', {
  state: () => ({
    /** The points shop; every request to its back end names it, unless it names another one. */
    shop: getStorage<PointsShop>('shop') ?? {},
    /** Its stores near the member, the nearest first; absent until they are known. */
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
