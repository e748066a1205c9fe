import type { OrderLine } from './order'
import type { Numeric } from './wire'

/** The sales of a store in a period: orders that it has handed over, and coupons that it has redeemed. */
export interface WriteOffSales {
  /** The turnover. */
  amount?: Numeric
  total?: Numeric
  /** What the operator pays the store to make up for discounts. */
  discount?: Numeric
}

/** How many orders of a period the store still has to hand over, and how many it has handed over. */
export interface WriteOffTotals {
  waitTotal?: Numeric
  useTotal?: Numeric
}

/** A coupon that a store has redeemed. */
export interface CouponWriteOff {
  orderno?: string
  createTime?: string
  /** When the store has redeemed the coupon. */
  updateTime?: string
  couponName?: string
  userName?: string
  userPhone?: string | number
  entityCode?: string | number
}

/** A coupon that a member shows at the counter. */
export interface PresentedCoupon {
  couponName?: string
  /** 0: takes an amount off the bill. 1: a discount rate. 2: is exchanged for goods. 3: is exchanged for a service. */
  preferentialType?: Numeric
  /** The smallest bill for which the coupon can be used, in yuan. */
  limitAmount?: Numeric
  couponValue?: Numeric
  /** The discount rate: what is left to pay, in tenths of the bill. */
  discountRule?: Numeric
  /** The most that a discount rate takes off, in yuan. */
  discountLimit?: Numeric
  userName?: string
  userPhone?: string | number
}

/** Goods of an order that the store hands over to the member. */
export interface HandoverLine extends OrderLine {
  totalAmount?: Numeric
  /** Rich text. */
  detail?: string
}
