import type { Numeric } from './wire'

export interface StoreGoods {
  id?: string | number
  img?: string
  goodsCode?: string
  goodsName?: string
  type?: Numeric
  /** 0 is on sale, 1 taken off sale, 2 sold out; any other one is out of stock. */
  status?: Numeric
  /** How many are left; 0 when they aren't counted. */
  inventory?: Numeric
  nowPrice?: Numeric
  originalPrice?: Numeric
  internalMemberPrice?: Numeric
}

export interface StoreCoupon {
  couponName?: string
  /** 0 takes `couponRule` off the price; with any other type it is a discount rate. */
  couponType?: Numeric
  couponRule?: Numeric
  couponLimit?: Numeric
}

/** A store of a service area, as lists show it. */
export interface AreaStore {
  id?: string | number
  storeCode?: string
  storeName?: string
  logo?: string
  img?: string
  classify?: Numeric
  isOnlineOrder?: boolean
  isOnlineDisplay?: boolean
  serviceAreaChildName?: string
  serviceAreaDirection?: string
  distance?: Numeric
  numberOfStar?: Numeric
  avgCost?: Numeric
  monthSellNum?: Numeric
  orders?: Numeric
  comments?: Numeric
  /** 1 while it rests. */
  businessStatus?: Numeric
  /** 0 is always open, 1 by its hours. */
  openType?: Numeric
  openTime?: string
  closeTime?: string
  labels?: ({ label?: string } | string)[]
  internalWalletStaffPrice?: boolean
  useCoupon?: StoreCoupon | null
  goodsList?: StoreGoods[]
}
