import type { ApiResponse, Numeric, PageResult } from './wire'

/** The states of an order's payment, pick-up and delivery. */
export interface OrderProgress {
  /** 1 paid, 2 waiting for payment, 3 refunded, 4 cancelled, 5 closed. */
  payStatus?: Numeric
  /** If the member picks the order up: 1 done, 2 waiting for the member. Missing before the payment. */
  pickStatus?: Numeric | null
  /** If a courier brings the order: 1 done, 2 waiting for dispatch, 3 on its way. Missing before the payment. */
  deliveryStatus?: Numeric | null
  type?: Numeric
}

/** An order of a paid membership or of a recharge. */
export interface MemberOrder {
  orderno?: string
  /** -1 being paid, 0 unpaid, 1 paid, 2 refunded, 3 closed. */
  status?: Numeric
  /** The term of the membership that is bought: 1 a month, 2 a quarter, 3 a year. */
  ruleId?: Numeric
  balance?: Numeric
  payMoney?: Numeric
  createTime?: string
  payName?: string
  payTime?: string
  updateTime?: string
}

/** The parameters with which WeChat, Alipay or UnionPay goes on with a payment. */
export interface PayMsg {
  /** The address of Alipay's pay page, the number of UnionPay's transaction, or a parameter for WeChat. */
  nonceStr?: string
  /** The next four fields are for WeChat. */
  package_str?: string
  timeStamp?: string
  signType?: string
  paySign?: string
  /** WeChat's id of the app for which the back end has signed the payment. Used in WeChat's browser and in apps. */
  appId?: string
  /** For a WeChat payment in an app: the ids of the seller and of the payment. */
  partnerid?: string
  prepayid?: string
  /** Alipay's id of the payment. Used when the page runs in Alipay's browser. */
  ali_trade_no?: string
}

/** The answer to a request to pay an order. `status`: "0000" already paid, "1111" to be paid in an app like WeChat. */
export interface PayOrderResult extends ApiResponse<PayMsg> {
  status?: string | number
}

/** An item of an order. */
export interface OrderLine {
  id?: string | number
  goodsCode?: string
  goodsName?: string
  img?: string
  classify?: Numeric
  number?: Numeric
  price?: Numeric
  payAmount?: Numeric
  payIntegral?: Numeric
  /** The store that sells the goods. If this is missing, it is the store of the order. */
  storeId?: string | number
  storeName?: string
}

/** An order of food or meals in the service-area network. */
export interface FoodOrderRecord {
  orderno?: string
  /**
   * -1 being paid, 0 unpaid, 1 paid, 3 handed over, 4 being refunded, 5 refunded, 6 closed, 7 paid in part. 2 means
   * that the order is ready if it has a `deliveryCode`. Without a `deliveryCode`, the payment has failed.
   */
  status?: Numeric
  /** 0 eaten in the store, 1 reserved, 2 a table meal for a group, 4 from the mall, 99 from another system. */
  orderType?: Numeric
  payName?: string
  createTime?: string
  payTime?: string
  finishTime?: string
  reserveTime?: string
  phoneNumber?: string | number
  remark?: string
  member?: string
  totalAmount?: Numeric
  baseAmount?: Numeric
  payAmount?: Numeric
  discountAmount?: Numeric
  discount?: Numeric
  storeDiscount?: Numeric
  totalIntegral?: Numeric
  payIntegral?: Numeric
  discountIntegral?: Numeric
  totalNumber?: Numeric
  /** The lines of the order, as JSON. */
  goodsInfo?: string
  couponInfo?: OrderCoupon[]
  promotionInfo?: OrderPromotion[]
  /** The code that the store scans when it hands the order over. */
  deliveryCode?: string | number
  numberCode?: string | number
  storeId?: string | number
  storeName?: string
  storeIcon?: string
  storeTableName?: string
  serviceAreaChild?: string
  serviceAreaChildName?: string
  serviceAreaAddress?: string
  serviceAreaDirection?: string
  channelName?: string
  showInteractionPopup?: boolean | Numeric
}

/** An order of vouchers. The back end sends most values under one of two names, such as `orderNo` or `orderno`. */
export interface VoucherOrderRecord {
  orderNo?: string
  orderno?: string
  /** 1 unpaid, 2 paid, 3 failed, 4 cancelled, 5 refunded. */
  payStatus?: Numeric
  status?: Numeric
  payTime?: string
  refundTime?: string
  imageUrl?: string
  giftCardName?: string
  name?: string
  buyCount?: Numeric
  count?: Numeric
  totalMoney?: Numeric
  payAmount?: Numeric
  cashPrice?: Numeric
  /** The price in points. If the order also costs money, the member pays both. */
  pointsPrice?: Numeric
}

/** A page of a list of orders or goods. Some back ends send the entries in `list` instead of `records`. */
export interface OrderPage<Order> extends PageResult<Order> {
  list?: Order[]
}

/** A coupon that is applied to an order. */
export interface OrderCoupon {
  couponName?: string
  couponCode?: string | number
  discount?: Numeric
}

export interface OrderPromotion {
  promotionName?: string
  limitId?: Numeric
  discount?: Numeric
}

/** A coupon that an order may use. */
export interface UsableCoupon {
  couponId?: Numeric
  couponName?: string
  entityCode?: string | number
  discount?: Numeric
  /** The smallest order for which the coupon can be used, in yuan. */
  couponLimit?: Numeric
  /** The most that the coupon takes off, in yuan. */
  couponMost?: Numeric
}

/** A reduction of an order. `type`: 1 by a coupon, 2 by a promotion. */
export interface OrderDiscount {
  type?: Numeric
  name?: string
  dataIdent?: string
  discountAmount?: Numeric
}

/** A coupon of a store, to choose for an order. */
export interface ShopCoupon {
  id?: Numeric
  discount?: Numeric
  threshold?: Numeric
  /** 0: the order has to cost at least `threshold`. Any other value: the coupon can be used for every order. */
  couponType?: Numeric
  expStartTime?: string
  expEndTime?: string
  stores?: { storeName?: string }[]
}
