import type { OrderLine } from './order'
import type { Numeric } from './wire'

/** What a store has written off in a time. */
export interface WriteOffSales {
  /** The turnover. */
  amount?: Numeric
  total?: Numeric
  /** What the operator owes the store for reductions. */
  discount?: Numeric
}

/** How many orders of a time wait for the store, and how many it has written off. */
export interface WriteOffTotals {
  waitTotal?: Numeric
  useTotal?: Numeric
}

/** A coupon that a store has written off. */
export interface CouponWriteOff {
  orderno?: string
  createTime?: string
  /** When it was written off. */
  updateTime?: string
  couponName?: string
  userName?: string
  userPhone?: string | number
  entityCode?: string | number
}

/** A coupon that a member shows at the counter. */
export interface PresentedCoupon {
  couponName?: string
  /** 0 takes an amount off, 1 is a rate; 2 and 3 are given for goods or a service, whatever the bill. */
  preferentialType?: Numeric
  /** The least that the bill has to come to. */
  limitAmount?: Numeric
  couponValue?: Numeric
  /** What is left to pay, in tenths. */
  discountRule?: Numeric
  /** The most that a rate takes off. */
  discountLimit?: Numeric
  userName?: string
  userPhone?: string | number
}

/** A goods to hand over. */
export interface HandoverLine extends OrderLine {
  totalAmount?: Numeric
  /** Rich text. */
  detail?: string
}
