import type { CouponRule } from './couponPackage'
import type { Numeric } from './wire'

/** A coupon that the member holds on their card. */
export interface Coupon {
  /** The member's holding of it. */
  ucid?: Numeric
  name?: string
  /** Its kind, 0 to 6. */
  pattern?: Numeric
  /** 1 once it is used. */
  isuse?: Numeric
  /** 0 once it has expired. */
  valid?: Numeric
  couponNum?: Numeric
  rules?: CouponRule[]
  useStartTime?: string
  useEndTime?: string
  gettime?: string
  couponNumber?: string
}
