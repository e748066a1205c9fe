import type { MallOrderDetail } from './mallOrder'
import type { Numeric } from './wire'

/** A line of an order for which an after-sale can be applied for. */
export interface AfterSaleLine {
  orderProductId?: string | number
  orderSn?: string
  productId?: string | number
  goodsId?: string | number
  goodsName?: string
  specValues?: string
  productImage?: string
  /** How many of them can still go back. */
  productNum?: Numeric
  moneyAmount?: Numeric
  /** Lines with the same one can be applied for together. Above 100 their number can be chosen. */
  afsButton?: Numeric
}

/** How many pieces of a line an application takes back, as its pages tell each other. */
export interface PiecesToReturn {
  orderProductId?: string | number
  currNum: number
  sel: boolean
}

/** What comes back for some lines. */
export interface RefundCount {
  maxReturnMoney?: Numeric
  /** How many pieces that is for. */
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
  /** 201 when the goods are to be sent back; the address stands beside it. */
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
   * 100 and 101 wait for the shop, 102 for its receipt of the parcel, 201 for the parcel; 200 and 203 are with the
   * mall, 202 was refused, 300 is done.
   */
  state?: Numeric
  stateValue?: string
  /** Until when the current step may take. */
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
  /** The oldest first. */
  returnLogList?: AfterSaleLog[]
}

/** An after-sale as the list sends it. */
export interface AfterSaleSummary {
  afsSn?: string
  /** How far its order is. */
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
