import type { Numeric } from './wire'

/** An order at a fuel or charging station, as the back end sends it for lists and for the page of the order. */
export interface StationOrder {
  id?: Numeric
  orderno?: string
  /** 0 a purchase at the station, 1 a recharge, 2 a group order. */
  orderType?: Numeric
  /** -2 being paid, -1 not yet confirmed, 0 unpaid, 1 paid, 2 refunded, 3 cancelled. */
  paystatus?: Numeric
  state?: Numeric
  countprice?: Numeric
  paymoney?: Numeric
  discount?: Numeric
  disaccount?: Numeric
  createtime?: string
  paytime?: string
  payname?: string
  stationName?: string
  stationpic?: string
  stationimg?: string
  plateNumber?: string
  userNumber?: string
  oil?: string
  number?: Numeric
  guns?: Numeric
  isComment?: Numeric | boolean
  refundstatus?: Numeric
  oligasname?: string
  gunnum?: Numeric
  price?: Numeric
  sourcetype?: Numeric
  discountDetails?: { name?: string; discount?: Numeric }[]
  isInvoice?: Numeric
  comments?: StationReview
  username?: string
}

/** An order at a station that the member's company has paid for. */
export interface CompanyStationOrder {
  orderno?: string
  paystatus?: Numeric
  saleTime?: string
  companyName?: string
  stationname?: string
  stationpic?: string
  stationimg?: string
  oilName?: string
  oilNumber?: Numeric
  gun?: Numeric
  disaccount?: Numeric
  saleMoney?: Numeric
}

export interface StationReview {
  /** 1 for an anonymous review. */
  hint?: Numeric
  img?: string
  avgscroe?: Numeric
  createtime?: string
  discount?: Numeric
  content?: string
}

/** What a member has bought at a pump, to be shown to the staff. */
export interface StationBill {
  id?: Numeric
  oilname?: string
  guns?: Numeric
  number?: Numeric
  countprice?: Numeric
  paymoney?: Numeric
  discount?: Numeric
  paytime?: string
}

export interface BillReward {
  type?: Numeric
  sum?: Numeric
}

export interface StationBillAnswer {
  sale?: StationBill
  data?: BillReward[]
  luck?: { luckType?: Numeric; luckId?: Numeric }
}
