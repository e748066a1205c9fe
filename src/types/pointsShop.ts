import type { ShopAddress } from './address'
import type { OrderProgress } from './order'
import type { Numeric } from './wire'

/** The points shop whose goods are listed, with its rules for prices in points and yuan. */
export interface PointsShop {
  shopId?: string | number
  shopName?: string
  /** 2: the price in points and yuan depends on how many points the member has. */
  cashIntegrateMode?: Numeric
  /** How many points a yuan is worth. */
  integrates?: Numeric
  /**
   * The price in points and yuan takes this percentage of the member's points, after the points for the goods in the
   * cart have been subtracted. The rest of the price is in yuan.
   */
  maxRate?: Numeric
}

export interface PointsGoods {
  id?: string | number
  name?: string
  headIcon?: string
  classificationId?: string | number
  /** The price in yuan alone. */
  cash?: Numeric
  /** The price in points alone. */
  integrate?: Numeric
  /** The price in points and yuan together: `integrateAndCash` points plus `cashAndIntegrate` yuan. */
  integrateAndCash?: Numeric | null
  cashAndIntegrate?: Numeric | null
  quantityStock?: Numeric
  /** The ways to pay, with commas between them: 1 in yuan, 2 in points. */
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

/** A new or a best-selling item. `icon` is JSON: a list of pictures. */
export interface RankedGoods extends PointsGoods {
  icon?: string
}

export interface FlashPrice {
  /** 1 yuan, 2 points, 3 both. */
  type?: Numeric
  balance?: Numeric
  integral?: Numeric
}

/** An item of the flash sale. */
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

/** The member's account with the points shop. */
export interface PointsMember {
  /** Missing while the member has no account with the shop. */
  id?: string | number
  head?: string
  linkName?: string
  linkPhone?: string | number
  historyTotalPoints?: Numeric
  presentBalance?: Numeric
  couponNum?: Numeric
  /** The number of orders for delivery that the member hasn't paid yet. */
  orderOnlinedistributionNotPayNumber?: Numeric
  /** The number of orders for delivery that are paid but haven't arrived yet. */
  orderOnlinedistributionPayNumber?: Numeric
  refundCount?: Numeric
}

/** A field of the form with which a member registers with the shop. */
export interface RegistrationField {
  name?: string
  /** The kind of answer, such as "name", "idCard" or "plateNumber". */
  type?: string
  sort?: Numeric
  value?: string
}

export interface RegistrationForm {
  data?: RegistrationField[]
  /** The next two fields are true when the member has to accept the agreement. */
  privacy_agreement?: boolean
  user_agreement?: boolean
}

export interface ShopBanner {
  bannerimg?: string
  /** 1 opens a mini program. */
  type?: Numeric
  url?: string
  appId?: string
}

/** The parcel of an order of the points shop. */
export interface PointsParcel {
  /** Missing until the shop has sent the goods. */
  expressNumber?: string | number
  logisticsCompany?: string
  /** JSON. In an order: the newest `ParcelEntry`. On the parcel's own page: the whole `PointsParcelTrace`. */
  expressInfo?: string
  /** The courier's code for the state of the parcel, such as 3 for delivered. */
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

/** An item of an order, with the price of a piece. */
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
  /** The fields from here on come only in the list of refunds. */
  integrate?: Numeric
  integrateAndCash?: Numeric
  number?: Numeric
}

/**
 * An order of the points shop. In lists, its goods are in `comList`. Only the order's own page gets the fields from
 * `details` to `shopUserAddress`. Only the list of refunds gets the fields from `orderType` on.
 */
export interface PointsOrder extends OrderProgress {
  id?: string | number
  orderNumber?: string
  /** The app sends this back with its requests about the order. */
  tableTime?: string | number
  shopId?: string | number
  /** 2: the member pays the yuan with WeChat. 6: the order costs no yuan. */
  payment?: Numeric
  /** The refund: 0 applied for, 1 granted, 2 refused. */
  refundStatus?: Numeric | null
  /** A change of the delivery address: 0 applied for, 1 granted, 2 refused. */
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
  /** 1: the app shows the price of the goods in points. 2: in yuan. The list of refunds has this field as well. */
  comType?: Numeric
  freight?: Numeric
  couponAmount?: Numeric
  payTime?: string
  deliveryCode?: string | number
  storeIcon?: string
  shopUserAddress?: ShopAddress

  /** 1 is picked up, 2 delivered. */
  orderType?: Numeric
  /** The name of the item, if the order has only one. */
  name?: string
  /** JSON: a list whose first entry has the `price` of that item. */
  cartCommoditynum?: string
}

/** A member's application for a refund, and its outcome. */
export interface PointsRefund {
  orderNumber?: string
  /** 0 applied for, 1 granted, 2 refused. */
  refundStatus?: Numeric
  refundReason?: Numeric
  refundAmount?: Numeric
  refundIntegrate?: Numeric
  /** The coupons that the member gets back. */
  refundCoupon?: string | number
  refundCouponCount?: Numeric
  linkPhone?: string | number
  /** Why the shop has refused the refund. */
  verifyRemark?: string
}
