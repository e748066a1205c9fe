import type { MallOrderDetail } from './mallOrder'
import type { Numeric } from './wire'

/** A line of an order for which the member can apply for a refund or a return. */
export interface AfterSaleLine {
  orderProductId?: string | number
  orderSn?: string
  productId?: string | number
  goodsId?: string | number
  goodsName?: string
  specValues?: string
  productImage?: string
  /** How many pieces of this order line can still be refunded or returned. */
  productNum?: Numeric
  moneyAmount?: Numeric
  /**
   * One refund request can cover all lines of an order with the same `afsButton`. If the value is above 100, the goods
   * have been sent, and the member can choose how many pieces to return.
   */
  afsButton?: Numeric
}

/** How many pieces of an order line the member returns. The pages of the refund request pass this on to each other. */
export interface PiecesToReturn {
  orderProductId?: string | number
  currNum: number
  sel: boolean
}

/** The money that the mall gives back for some lines of an order. */
export interface RefundCount {
  maxReturnMoney?: Numeric
  /** How many pieces `maxReturnMoney` is for. */
  number?: Numeric
  containsFee?: boolean
  returnExpressFee?: Numeric
}

export interface AfterSaleStart {
  orderProduct?: AfterSaleLine
  order?: MallOrderDetail
}

export interface AfterSaleLog {
  createTime?: string
  content?: string
  /** 201 when the member has to send the goods back. The fields below then hold the address. */
  state?: Numeric
  storeContactName?: string
  storeTelphone?: string | number
  storeAreaInfo?: string
  storeAddress?: string
}

export interface AfterSale {
  afsSn?: string
  orderSn?: string
  orderProductId?: string | number
  /** 1 return and refund, 2 exchange, 3 refund only. */
  afsType?: Numeric
  /**
   * 100 and 101: the shop has to agree. 201: the member has to send the goods back. 102: the shop has to confirm their
   * arrival. 200 and 203: the mall has to act. 202: refused. 300: completed.
   */
  state?: Numeric
  stateValue?: string
  /** When the time for the current step ends. */
  deadline?: string
  refuseReason?: string
  completeTime?: string
  storeContactName?: string
  storeTelphone?: string | number
  storeAreaInfo?: string
  storeAddress?: string
  returnMoneyAmount?: Numeric
  returnMoneyStateValue?: string
  platformAudit?: string
  platformRemark?: string
  isCanReapply?: boolean
  productId?: string | number
  goodsId?: string | number
  productImage?: string
  goodsName?: string
  specValues?: string
  productPrice?: Numeric
  productShowPrice?: Numeric
  returnNum?: Numeric
  applyReasonContent?: string
  afsDescription?: string
  applyImageList?: string[]
  applyTime?: string
  /** The steps so far, the oldest first. */
  returnLogList?: AfterSaleLog[]
}

/** An entry in the list of refunds and returns. */
export interface AfterSaleSummary {
  afsSn?: string
  /** The state of the order, as in `MallOrderSummary`. */
  orderState?: Numeric
  storeId?: string | number
  storeName?: string
  stateValue?: string
  returnMoneyStateValue?: string
  productId?: string | number
  goodsId?: string | number
  productImage?: string
  goodsName?: string
  specValues?: string
  returnNum?: Numeric
  returnMoneyAmount?: Numeric
}
