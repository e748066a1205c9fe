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
