import type { ApiResponse, Numeric, PageResult } from './wire'

/** What tells how far an order has come. */
export interface OrderProgress {
  /** 1 paid, 2 waiting for payment, 3 refunded, 4 cancelled, 5 closed. */
  payStatus?: Numeric
  /** Of an order to pick up: 1 done, 2 waiting. Absent before the payment. */
  pickStatus?: Numeric | null
  /** Of an order to deliver: 1 done, 2 waiting for dispatch, 3 on its way. Absent before the payment. */
  deliveryStatus?: Numeric | null
  type?: Numeric
}

/** An order of a paid membership or of a recharge. */
export interface MemberOrder {
  orderno?: string
  /** -1 being paid, 0 unpaid, 1 paid, 2 refunded, 3 closed. */
  status?: Numeric
  /** The card that a membership is bought with: 1 for a month, 2 for a quarter, 3 for a year. */
  ruleId?: Numeric
  balance?: Numeric
  payMoney?: Numeric
  createTime?: string
  payName?: string
  payTime?: string
  updateTime?: string
}

/** What a channel needs to go on with a payment. */
export interface PayMsg {
  /** The address at which Alipay takes over, or the number of UnionPay's transaction. */
  nonceStr?: string
  /** With the others, what WeChat needs to pay inside a mini program. */
  package_str?: string
  timeStamp?: string
  signType?: string
  paySign?: string
  /** WeChat's id of the seller; its browser and apps ask for it. */
  appId?: string
  /** Who sells, and what is paid, for an app. */
  partnerid?: string
  prepayid?: string
  /** The number of the trade, for Alipay's browser. */
  ali_trade_no?: string
}

/** The answer to a pay request. "0000": the order is paid already; "1111": the payment goes on in the channel's app. */
export interface PayOrderResult extends ApiResponse<PayMsg> {
  status?: string | number
}

/** A goods of an order. */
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
  /** Who sells it. Absent from the lines of older orders. */
  storeId?: string | number
  storeName?: string
}

/** An order of food or meals in the service-area network. */
export interface FoodOrderRecord {
  orderno?: string
  /** -1 being paid, 0 unpaid, 1 paid, 2 ready or failed, 3 handed over, 4 being refunded, 5 refunded, 6 closed. */
  status?: Numeric
  /** 0 eaten there, 1 reserved, 2 a table meal, 4 from the mall, 99 from elsewhere. */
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
  /** What the store scans when it hands the order over. */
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

/** An order of vouchers. Back ends have two names for most of its fields. */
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
  /** What it costs in points, beside the money. */
  pointsPrice?: Numeric
}

/** A page of orders or of what can be ordered, which some back ends call a list. */
export interface OrderPage<Order> extends PageResult<Order> {
  list?: Order[]
}

/** A coupon as an order has it. */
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
  /** The least that the order has to cost. */
  couponLimit?: Numeric
  /** The most that the coupon takes off. */
  couponMost?: Numeric
}

/** A reduction of an order: 1 by a coupon, 2 by a promotion. */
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
  /** 0 takes its value off from `threshold` on; any other one needs none. */
  couponType?: Numeric
  expStartTime?: string
  expEndTime?: string
  stores?: { storeName?: string }[]
}
