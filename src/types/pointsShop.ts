import type { Numeric } from './wire'

/** The points shop whose goods are listed, with its rules for prices in points and yuan. */
export interface PointsShop {
  shopId?: string | number
  shopName?: string
  /** 2: such a price depends on how many points the member has. */
  cashIntegrateMode?: Numeric
  /** How many points a yuan is worth. */
  integrates?: Numeric
  /** The percentage of the member's free points that one price may take. */
  maxRate?: Numeric
}

export interface PointsGoods {
  id?: string | number
  name?: string
  headIcon?: string
  classificationId?: string | number
  /** The price in yuan, the one in points, and the two parts of the price in both. */
  cash?: Numeric
  integrate?: Numeric
  integrateAndCash?: Numeric | null
  cashAndIntegrate?: Numeric | null
  quantityStock?: Numeric
  /** What it is sold for, with commas between: 1 yuan, 2 points. */
  sellingpriceStatus?: string
  saleRules?: { promotionId?: string | number }[]
}

/** A store where members collect what they buy. */
export interface PointsStore {
  shopId?: string | number
  shopName?: string
  logo?: string
  /** In metres. */
  distance?: Numeric
  address?: string
  commodities?: PointsGoods[]
}

export interface GoodsClass {
  id?: string | number
  name?: string
  icon?: string
}

/** A goods among the new or the best-selling ones. `icon` is JSON: a list of pictures. */
export interface RankedGoods extends PointsGoods {
  icon?: string
}

export interface FlashPrice {
  /** 1 yuan, 2 points, 3 both. */
  type?: Numeric
  balance?: Numeric
  integral?: Numeric
}

/** A goods of the flash sale. */
export interface FlashGoods {
  id?: string | number
  commodityId?: string | number
  name?: string
  /** JSON: a list of pictures. */
  icon?: string
  cash?: Numeric
  endTime?: string
  inventory?: Numeric
  priceInfo?: FlashPrice[]
}

/** The member as the points shop knows them. */
export interface PointsMember {
  id?: string | number
  historyTotalPoints?: Numeric
  presentBalance?: Numeric
}

export interface ShopBanner {
  bannerimg?: string
  /** 1 is a mini program. */
  type?: Numeric
  url?: string
  appId?: string
}
