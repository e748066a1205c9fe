import type { ShopAddress } from './address'
import type { OrderProgress } from './order'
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
  /** Absent as long as they have no account with the shop. */
  id?: string | number
  head?: string
  linkName?: string
  linkPhone?: string | number
  historyTotalPoints?: Numeric
  presentBalance?: Numeric
  couponNum?: Numeric
  /** Deliveries that are to be paid, and those that are to come. */
  orderOnlinedistributionNotPayNumber?: Numeric
  orderOnlinedistributionPayNumber?: Numeric
  refundCount?: Numeric
}

/** Something that the shop wants to know of a new member. */
export interface RegistrationField {
  name?: string
  /** How it is answered, such as "name", "idCard" or "plateNumber". */
  type?: string
  sort?: Numeric
  value?: string
}

export interface RegistrationForm {
  data?: RegistrationField[]
  /** Which agreements the member has to accept. */
  privacy_agreement?: boolean
  user_agreement?: boolean
}

export interface ShopBanner {
  bannerimg?: string
  /** 1 is a mini program. */
  type?: Numeric
  url?: string
  appId?: string
}

/** What a courier has of an order of the points shop. */
export interface PointsParcel {
  /** Absent until the goods have left. */
  expressNumber?: string | number
  logisticsCompany?: string
  /** JSON: in an order the newest entry of its trace, with the parcel itself the whole `PointsParcelTrace`. */
  expressInfo?: string
  /** Where the parcel is, in the courier's numbers. */
  status?: Numeric
  userRegion?: string
  userAddress?: string
  userName?: string
  userPhone?: string | number
}

export interface ParcelEntry {
  statusCode?: Numeric
  context?: string
  time?: string
}

export interface PointsParcelTrace {
  /** The newest first. */
  data?: ParcelEntry[]
}

/** A goods of an order, with the price of a piece. */
export interface PointsOrderLine {
  icon?: string
  goodsName?: string
  /** 1 yuan, 2 points, 3 both. */
  priceState?: Numeric
  price?: Numeric
  integrate?: Numeric
  cashAndIntegrate?: Numeric
  integrateAndCash?: Numeric
  number?: Numeric
}

export interface PointsOrderGoods {
  headIcon?: string
  name?: string
  /** Only in the list of refunds. */
  integrate?: Numeric
  integrateAndCash?: Numeric
  number?: Numeric
}

/**
 * An order of the points shop. Lists have `comList`; what only the order's own page gets begins with `details`, and what
 * only the list of refunds has with `orderType`.
 */
export interface PointsOrder extends OrderProgress {
  id?: string | number
  orderNumber?: string
  /** Goes back with every question about the order. */
  tableTime?: string | number
  shopId?: string | number
  /** 2: WeChat takes the yuan. 6: there are none. */
  payment?: Numeric
  /** 0 asked for, 1 given, 2 refused. */
  refundStatus?: Numeric | null
  /** Another address: 0 asked for, 1 taken, 2 refused. */
  updateRecordStatus?: Numeric | null
  refuseReason?: string
  integrate?: Numeric
  paymentAmount?: Numeric
  number?: Numeric
  comList?: PointsOrderGoods[]
  shopName?: string
  address?: string
  lat?: Numeric
  lng?: Numeric
  deliverys?: PointsParcel | null
  createTime?: string

  details?: PointsOrderLine[]
  /** 1 adds up the points, 2 the yuan. */
  comType?: Numeric
  freight?: Numeric
  couponAmount?: Numeric
  payTime?: string
  deliveryCode?: string | number
  storeIcon?: string
  shopUserAddress?: ShopAddress

  /** 1 is picked up, 2 delivered. */
  orderType?: Numeric
  /** The only goods of the order. */
  name?: string
  /** JSON: a list that begins with the `price` of that goods. */
  cartCommoditynum?: string
}

/** What a member has said when they wanted their money back, and what has come of it. */
export interface PointsRefund {
  orderNumber?: string
  /** 0 asked for, 1 given, 2 refused. */
  refundStatus?: Numeric
  refundReason?: Numeric
  refundAmount?: Numeric
  refundIntegrate?: Numeric
  /** Coupons that come back as well. */
  refundCoupon?: string | number
  refundCouponCount?: Numeric
  linkPhone?: string | number
  /** Why it was refused. */
  verifyRemark?: string
}
