import type { MallGoods } from './mallGoods'
import type { Numeric } from './wire'

/** A line of an order that was placed. */
export interface MallOrderLine {
  goodsId?: string | number
  productId?: string | number
  productImage?: string
  goodsName?: string
  specValues?: string
  /** 0 for what was bought, any other value for a gift. */
  isGift?: Numeric
  productShowPrice?: Numeric
  productNum?: Numeric
  /** The state of the line's after-sale (a refund, return or exchange), in words. */
  afsStateValue?: string
}

/** A line of an order, with the button for a refund, return or exchange. */
export interface MallDetailLine extends MallOrderLine {
  orderProductId?: string | number
  afsSn?: string
  /**
   * What the button does: 100, 200 and 300 begin a refund, return or exchange. 301, 401 and 402 open a refund or return
   * that has begun, 403 and 404 an exchange that has begun.
   */
  afsButton?: Numeric
  afsButtonValue?: string
}

/** The amounts of an order, or of one shop's part of an order. */
export interface MallOrderAmounts {
  goodsAmount?: Numeric
  fullDiscountAmount?: Numeric
  storeVoucherAmount?: Numeric
  platformVoucherAmount?: Numeric
  integralCashAmount?: Numeric
  originalExpressFee?: Numeric
  freightCouponAmount?: Numeric
  /** The price of the goods before the shop changed it: after coupons and points, without the freight. */
  originalOrderAmount?: Numeric
  orderAmount?: Numeric
}

/** One shop's part of an order. */
export interface MallOrderPart extends MallOrderAmounts {
  orderSn?: string
  storeId?: string | number
  storeName?: string
  storeLogo?: string
  shopType?: Numeric
  servicePhone?: string | number
  deliverMethod?: Numeric
  orderRemark?: string
  orderProductListVOList?: MallDetailLine[]
}

/** The state of an order that is paid in two parts: first a deposit, then the balance. */
export interface DepositStage {
  /** 101: the deposit is due. 102: the balance is due. Above 102: both are paid. */
  orderSubState?: Numeric
  remainAmount?: Numeric
  needRemainAmount?: Numeric
  /** Seconds until the balance can be paid. */
  depositRemainTime?: Numeric
  /** Seconds that are left to pay the balance. */
  remainEndTime?: Numeric
}

export interface MallOrderDetail extends MallOrderAmounts {
  orderSn?: string
  parentSn?: string
  paySn?: string
  tradeSn?: string
  orderState?: Numeric
  orderStateValue?: string
  /** 1 an ordinary order. For the other values see `MallOrderSummary`. */
  orderType?: Numeric
  orderTypeValue?: string
  orderSubState?: Numeric
  /** 0 while nothing is paid. */
  payState?: Numeric
  lockState?: Numeric
  stockState?: Numeric
  stockStateValue?: string
  riderState?: Numeric
  riderStateValue?: string
  evaluateState?: Numeric
  deliverMethod?: Numeric
  /** 1 when the shop's own staff deliver the order. */
  isSelfDelivery?: Numeric
  /** 1 goods that are sent, 2 services, 3 cards that the member receives as codes. */
  isVirtualGoods?: Numeric
  shopType?: Numeric
  createTime?: string
  /** The time at which the mall cancels the order if it is still unpaid. */
  cancelTime?: string
  /** The time at which the mall completes a shipped order if the member hasn't confirmed its arrival. */
  autoReceiveTime?: string
  /** Seconds that are left to pay. */
  remainTime?: Numeric
  /** The amount that is to be paid, or has been paid. */
  actualPayment?: Numeric
  totalMoney?: Numeric
  refuseReason?: string
  refuseRemark?: string
  receiverName?: string
  receiverMobile?: string
  receiverAreaInfo?: string
  receiverAddress?: string
  invoice?: { invoiceTitle?: string }
  orderRemark?: string
  /** The newest first. */
  orderLogs?: { orderStateLog?: Numeric; logTime?: string }[]
  orderReserveList?: { reserveName?: string; reserveValue?: string }[]
  childOrdersVOS?: MallOrderPart[]
  presellInfo?: DepositStage & {
    /** 0 when the order is paid as a deposit and a balance. */
    isAllPay?: Numeric
    depositAmount?: Numeric
    /** The amount that the deposit takes off the price. It can be more than the deposit itself. */
    firstExpand?: Numeric
    needDepositAmount?: Numeric
    isStartRemainPay?: boolean
    remainStartTime?: string
  }
  ladderGroupDetailInfo?: DepositStage & {
    advanceDeposit?: Numeric
    needAdvanceDeposit?: Numeric
  }
  /** True when a member who cancels the order gets the deposit back. */
  isRefundDeposit?: boolean
  orderDeliver?: { deliverId?: string | number }
  orderDeliverList?: { deliverId?: string | number }[]
}

export interface MallCardCode {
  cardNumber?: string | number
  cardKey?: string | number
  /** 0 not issued yet, 1 issued, 2 taken back. */
  codeStatus?: Numeric
}

export interface MallReason {
  reasonId?: string | number
  content?: string
}

/** A range of time by which the orders can be narrowed down. */
export interface OrderTimeOption {
  id?: string | number
  name?: string
}

/** Goods of an order that haven't been sent yet. */
export interface UnsentGoods extends MallGoods {
  deliverId?: string | number
  productImage?: string
  deliverNum?: Numeric
}

/** Where a parcel has been. */
export interface ParcelTrace {
  /** 1: the shop delivers the parcel itself. The next two fields are then a person's name and phone number. */
  type?: Numeric
  expressName?: string
  expressNumber?: string
  /** The newest first. */
  routeList?: { acceptTime?: string; acceptStation?: string; remark?: string }[]
}

export interface Courier {
  expressId?: string | number
  expressName?: string
}

/** An order in the list of the member's mall orders. An order from several shops is a single entry until it is paid. */
export interface MallOrderSummary {
  orderSn?: string
  /** The number that orders share if the member has placed them together. Cancelling one of them cancels them all. */
  parentSn?: string
  paySn?: string
  /** 10 to pay, 20 to ship, 30 shipped, 31 shipped in part, 40 completed; 0 and 50 ended without being completed. */
  orderState?: Numeric
  orderStateValue?: string
  stateTipColor?: string
  /** How far the shop has prepared the goods, in words. Lists show this text in place of `orderStateValue`. */
  stockStateValue?: string
  /** 2: the goods are ready at the shop, so the member can't change the address any more. */
  stockState?: Numeric
  riderState?: Numeric
  riderStateValue?: string
  /** 102 a group purchase, 103 a presale, 104 a flash sale, 105 a group purchase that gets cheaper with its size. */
  orderType?: Numeric
  /** 102 once the deposit is paid and the balance isn't. */
  orderSubState?: Numeric
  /** Seconds until the balance can be paid. */
  depositRemainTime?: Numeric
  /** Seconds that are left to pay the balance. */
  remainEndTime?: Numeric
  isRefundDeposit?: boolean
  /** 0 while the order can be changed. */
  lockState?: Numeric
  /** 1 for goods that are sent. */
  isVirtualGoods?: Numeric
  /** 1 by courier, 2 to be picked up, 3 by a rider. */
  deliverMethod?: Numeric
  /** 1: the member hasn't reviewed the order yet. 3: all of it is reviewed. */
  evaluateState?: Numeric
  /** 0 for an order of several shops. */
  storeId?: string | number
  storeName?: string
  shopType?: Numeric
  /** Set when somebody else has put the order together for the member. */
  placeOrderSn?: string
  receiverAddress?: string
  receiverMobile?: string
  /** The day on which the shop begins to send the goods of a presale. */
  deliverTime?: string
  goodsNum?: Numeric
  totalMoney?: Numeric
  orderProductListVOList?: MallOrderLine[]
}
