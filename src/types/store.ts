import type { Located } from './location'
import type { Numeric } from './wire'

export interface StoreGoods {
  id?: string | number
  img?: string
  goodsCode?: string
  goodsName?: string
  type?: Numeric
  /** 0: on sale. 1: taken off sale. 2: sold out. Any other value: out of stock. */
  status?: Numeric
  /** How many pieces are left; 0 when the store doesn't count them. */
  inventory?: Numeric
  /** 1: never out of stock, whatever `inventory` says. */
  inventoryType?: Numeric
  nowPrice?: Numeric
  originalPrice?: Numeric
  internalMemberPrice?: Numeric
  discountAmount?: Numeric
  discountIntegral?: Numeric
  thirdCode?: string
  classify?: Numeric
  /** The price in points alone. */
  integrate?: Numeric
  /** The price in points and yuan together: `integrateAndCash` points plus `cashAndIntegrate` yuan. */
  integrateAndCash?: Numeric
  cashAndIntegrate?: Numeric
}

export interface StoreCoupon {
  couponName?: string
  /** 0: `couponRule` is taken off the price. Any other value: `couponRule` is a discount rate. */
  couponType?: Numeric
  couponRule?: Numeric
  couponLimit?: Numeric
}

/** An item on the menu of a store. */
export interface MenuGoods extends StoreGoods {
  goodsId?: string | number
  /** How many pieces are in the member's cart. */
  carts?: Numeric
}

export interface MenuCategory {
  id?: Numeric
  menuName?: string
  /** 1: the member has to order something from this category. */
  isMust?: Numeric
  goodsList?: MenuGoods[]
}

/** A store of a service area, as lists show it. */
export interface AreaStore extends Located {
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
  /** 1 while the store is closed, whatever its hours say. */
  businessStatus?: Numeric
  /** 0 always open, 1 open from `openTime` to `closeTime`. */
  openType?: Numeric
  openTime?: string
  closeTime?: string
  labels?: ({ label?: string } | string)[]
  internalWalletStaffPrice?: boolean
  useCoupon?: StoreCoupon | null
  goodsList?: StoreGoods[]
}

export interface StoreDetail extends AreaStore {
  /** Addresses of pictures, with commas between them. */
  storeImg?: string
  businessLicenseCertificate?: string
  serviceCityName?: string
  serviceAreaName?: string
  serviceAreaLat?: Numeric
  serviceAreaLng?: Numeric
  /** The table whose printed code the member has scanned. */
  storeTableInfo?: { storeTableName?: string }
  /** Set if members have to enter the store's six-character code to order goods that they collect here. */
  openCode?: string
  address?: string
}

/** Goods together with the store that sells them, such as a meal. */
export interface StoreWares extends StoreGoods {
  headIcon?: string
  /** The ways to pay, with commas between them. The first one is selected until the member chooses another. */
  priceType?: string
  sales?: Numeric
  carts?: Numeric
  payType?: Numeric
  payIntegral?: Numeric
  totalIntegral?: Numeric
  storeId?: string | number
  storeCode?: string
  storeName?: string
  storeStar?: Numeric
  distance?: Numeric
  /** Rich text. */
  detail?: string
  number?: Numeric
  store?: AreaStore & { storeId?: string | number }
}
