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
  /** How far its after-sale is. */
  afsStateValue?: string
}

/** A line with what can be done about it once it is paid. */
export interface MallDetailLine extends MallOrderLine {
  orderProductId?: string | number
  afsSn?: string
  /** 100, 200 and 300 begin an after-sale; 301, 401 and 402 open the one that there is, 403 and 404 an exchange. */
  afsButton?: Numeric
  afsButtonValue?: string
}

/** What an order costs, or what one shop has in it. */
export interface MallOrderAmounts {
  goodsAmount?: Numeric
  fullDiscountAmount?: Numeric
  storeVoucherAmount?: Numeric
  platformVoucherAmount?: Numeric
  integralCashAmount?: Numeric
  originalExpressFee?: Numeric
  freightCouponAmount?: Numeric
  /** What was to be paid for the goods before the shop changed it: without freight, after coupons and points. */
  originalOrderAmount?: Numeric
  orderAmount?: Numeric
}

/** What one shop has in an order. */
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

/** How far a price is that is paid in two parts. */
export interface DepositStage {
  /** 101 before the deposit is paid, 102 before the balance is, above that afterwards. */
  orderSubState?: Numeric
  remainAmount?: Numeric
  needRemainAmount?: Numeric
  /** Seconds until the balance can be paid. */
  depositRemainTime?: Numeric
  /** Seconds that are left for the balance. */
  remainEndTime?: Numeric
}

export interface MallOrderDetail extends MallOrderAmounts {
  orderSn?: string
  parentSn?: string
  paySn?: string
  tradeSn?: string
  orderState?: Numeric
  orderStateValue?: string
  /** 1 an ordinary one; the others as in the list. */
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
  /** 1 when the shop's own people bring it. */
  isSelfDelivery?: Numeric
  /** 1 goods that are sent, 2 services, 3 codes of cards. */
  isVirtualGoods?: Numeric
  shopType?: Numeric
  createTime?: string
  /** When an unpaid order ends. */
  cancelTime?: string
  /** When a shipped order counts as received. */
  autoReceiveTime?: string
  /** Seconds that are left to pay. */
  remainTime?: Numeric
  /** What is to be paid, or was. */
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
    /** 0 when it is paid in two parts. */
    isAllPay?: Numeric
    depositAmount?: Numeric
    /** What the deposit counts for. */
    firstExpand?: Numeric
    needDepositAmount?: Numeric
    isStartRemainPay?: boolean
    remainStartTime?: string
  }
  ladderGroupDetailInfo?: DepositStage & {
    advanceDeposit?: Numeric
    needAdvanceDeposit?: Numeric
  }
  /** Whoever cancels it gets the deposit back. */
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
  /** 1 when the shop brings it itself; the names are then those of the person who does. */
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

/** An order of the mall as the list sends it. An unpaid one of several shops is a single entry. */
export interface MallOrderSummary {
  orderSn?: string
  /** Holds the orders that were placed together; they are cancelled by it. */
  parentSn?: string
  paySn?: string
  /** 10 to pay, 20 to ship, 30 shipped, 31 shipped in part, 40 completed; 0 and 50 have ended without that. */
  orderState?: Numeric
  orderStateValue?: string
  stateTipColor?: string
  /** Stands in place of `orderStateValue`. With a `stockState` of 2 the address stays as it is. */
  stockStateValue?: string
  stockState?: Numeric
  riderState?: Numeric
  riderStateValue?: string
  /** 102 a group, 103 a presale, 104 a flash sale, 105 a group whose price falls with its size. */
  orderType?: Numeric
  /** 102 once the deposit is paid and the balance isn't. */
  orderSubState?: Numeric
  /** Seconds until the balance is known. */
  depositRemainTime?: Numeric
  /** Seconds that are left for the balance. */
  remainEndTime?: Numeric
  isRefundDeposit?: boolean
  /** 0 when the order takes changes. */
  lockState?: Numeric
  /** 1 for goods that are sent. */
  isVirtualGoods?: Numeric
  /** 1 by courier, 2 to be picked up, 3 by a rider. */
  deliverMethod?: Numeric
  /** 1 before it is evaluated, 3 once it fully is. */
  evaluateState?: Numeric
  /** 0 for an order of several shops. */
  storeId?: string | number
  storeName?: string
  shopType?: Numeric
  /** Set when somebody else has put it together for the member. */
  placeOrderSn?: string
  receiverAddress?: string
  receiverMobile?: string
  /** From when on a presale is sent. */
  deliverTime?: string
  goodsNum?: Numeric
  totalMoney?: Numeric
  orderProductListVOList?: MallOrderLine[]
}
