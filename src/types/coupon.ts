import type { CouponRule } from './couponPackage'
import type { MallPagination, Numeric } from './wire'

/** A time at which a coupon can't be used: a weekday or a day of the month, and hours. */
export interface ClosedTime {
  number?: Numeric
  starttime?: string
  endtime?: string
}

/** A coupon that the member holds on their card. */
export interface Coupon {
  /** The member's holding of it. */
  ucid?: Numeric
  id?: Numeric
  /** The holding, and who has it: for a friend who takes it over. */
  ucouponid?: Numeric
  userid?: Numeric
  name?: string
  /** Its kind, 0 to 6. */
  pattern?: Numeric
  /** Of a gift: 1 for a number of uses or a time, 2 a gift coupon, 3 physical gifts. */
  subtype?: Numeric
  /** Of a gift or a car wash: 1 for a number of uses, 2 for a time, 3 for an amount. */
  state?: Numeric
  /** 2: its value is a rate; 3: it has none, and is exchanged for goods. */
  couponType?: Numeric
  /** 1: a store's coupon in the member's wallet. */
  couponResource?: Numeric
  cardid?: Numeric
  /** 1 once it is used. */
  isuse?: Numeric
  /** 0 once it has expired. */
  valid?: Numeric
  /** 1: may be given to a friend. */
  isgive?: Numeric
  couponNum?: Numeric
  usercount?: Numeric
  canusecount?: Numeric
  money?: Numeric
  /** 2 counts pieces; 0 what is really paid, any other the sum of the order. */
  thresholdType?: Numeric
  rules?: CouponRule[]
  useStartTime?: string
  useEndTime?: string
  starTime?: string
  endTime?: string
  gettime?: string
  overtime?: string
  /** 1 between two dates, 2 for a time after it was received. */
  usetype?: Numeric
  use_start_time?: string
  use_end_time?: string
  /** Milliseconds. */
  usableTime?: Numeric
  use_time?: Numeric
  /** 1: the closed times are weekdays; otherwise days of the month. */
  unavailabletype?: Numeric
  unavailabletime?: string
  times?: ClosedTime[]
  couponNumber?: string
  carNamber?: string
  pics?: string
  remark?: string
  couponRule?: string
  /** 1 bound to a car, 2 to be bound to one. */
  usebinding?: Numeric
  daycount?: Numeric
  plateNumber?: string
  gifts?: { name?: string; number?: Numeric }[]
  stationname?: string
  oilgasname?: string
}

/** A gift that waits for its member; its code has a field of its own. */
export interface PresentedGift extends Coupon {
  numbercode?: string | number
}

/** A coupon of the convenience stores. */
export interface ConvenienceCoupon {
  id?: Numeric
  ucid?: Numeric
  userid?: Numeric
  couponId?: Numeric
  /** 1 to pick up, 2 delivered. */
  type?: Numeric
  /** The name in a list, and that of a single record. */
  couponName?: string
  name?: string
  /** 2: its value is a rate; 3: without a threshold. */
  couponType?: Numeric
  progress?: Numeric
  /** 2: the threshold counts pieces, as a partner's may. */
  discountType?: Numeric
  money?: Numeric
  /** 1 once it is used, 2 once it has expired. */
  useStatus?: Numeric
  /** 0 shows the time left. */
  status?: Numeric
  startTime?: string
  endTime?: string
  remark?: string
  couponExplain?: string
  couponCode?: string | number
  shopNames?: string
  shopName?: string
  shops?: { shopName?: string }[]
  rules?: CouponRule[]
  pics?: string
}

/** A coupon of the convenience stores as the points shop lists it. */
export interface PointsCoupon extends Omit<ConvenienceCoupon, 'rules'> {
  userId?: Numeric
  /** `saleType` is the promotion that it is named after. */
  rules?: { saleType?: Numeric; progress?: Numeric }
}

/** A coupon that the points shop gives away for some of its goods. */
export interface PointsCouponOffer {
  couponId?: Numeric
  /** 1 to pick up, 2 delivered. */
  type?: Numeric
  /** 1 takes an amount off, 2 is a rate, 3 has no threshold. */
  couponType?: Numeric
  money?: Numeric
  progress?: Numeric
  /** How many the member may still take. */
  unReceiveCount?: Numeric
  /** 1 once the member has it. */
  isReceive?: Numeric
  /** 2: `start` and `end` are dates; otherwise hours after it was taken. */
  timeType?: Numeric
  start?: string | number
  end?: string | number
}

/** A coupon of a partner. */
export interface CooperationCoupon {
  id?: Numeric
  ucid?: Numeric
  userid?: Numeric
  name?: string
  /** Its kind in the list of all coupons, always 5. */
  pattern?: Numeric
  /** 1 takes an amount off, 2 is a rate, 3 is exchanged. */
  type?: Numeric
  discount?: Numeric
  /** 1 usable, 2 used, 3 expired. */
  status?: Numeric
  couponNum?: Numeric
  code?: string | number
  remark?: string
  starttime?: string
  endtime?: string
  useStartTime?: string
  useEndTime?: string
  isGive?: Numeric
  threshold?: Numeric
  /** 2 counts pieces. */
  discountType?: Numeric
  couponExplain?: string
  shops?: { shopName?: string }[]
  pics?: string
}

/** How many coupons there are in a state, altogether and of each kind. */
export interface CouponCount {
  status?: Numeric
  number?: Numeric
  types?: { type?: Numeric; number?: Numeric; subTypeTotals?: { type?: Numeric; number?: Numeric }[] }[]
}

/** A coupon that a station takes. */
export interface StationCoupon {
  name?: string
  details?: string
  starttime?: string
  endtime?: string
  remark?: string
  commodity?: { name?: string; num?: Numeric }[]
  couponNum?: string | number
  source?: Numeric
}

/** A coupon of the service areas, for their stores. */
export interface FoodCoupon {
  /** 0 unused, 1 not yet valid, 2 expired, 3 used, 4 void. */
  useStatus?: Numeric
  useBeginTime?: string
  useEndTime?: string
  /** What the staff of a store scan or type. */
  entityCode?: string | number
  coupon?: {
    couponName?: string
    /** 0 takes an amount off, any other a rate. */
    preferentialType?: Numeric
    couponValue?: Numeric
    discountRule?: Numeric
    limitAmount?: Numeric
  }
}

/** A coupon of the mall. */
export interface MallCoupon {
  couponMemberId?: Numeric
  /** 1 unused, 2 used, 3 expired. */
  useState?: Numeric
  /** 2 is a rate, 4 pays the freight; any other takes an amount off. */
  couponType?: Numeric
  publishValue?: Numeric
  couponContent?: string
  useTypeValue?: string
  couponTypeValue?: string
  effectiveStart?: string
  effectiveEnd?: string
  description?: string
  /** 2 for certain goods, 3 for certain categories. */
  useType?: Numeric
  goodsIds?: string
  cateIds?: string
  storeId?: Numeric
}

/** One of the gifts behind a printed link. */
export interface LinkBenefit {
  /** 1 and 8 to 10 are coupons, 2 points, 3 money, 4 a membership, 5 a grade, 6 a gift. */
  giftType?: Numeric
  couponName?: string
  couponNumber?: Numeric
  usetype?: Numeric
  useEndTime?: string
  usableTime?: Numeric
  useTime?: Numeric
  giftName?: string
}

/** Whether the member may take what a printed link offers; `isReceive` once they have. */
export interface LinkLimits {
  countReceive?: boolean
  dayReceive?: boolean
  memberReceive?: boolean
  totalReceiveNumber?: boolean
  isReceive?: boolean
}

/** What stands beside the gifts of a printed link. */
export interface LinkRules {
  surplusNum?: Numeric
  image?: string
  remark?: string
  receiveRule?: string
  validPeriod?: string
}

/** A coupon that the mall offers to everybody. */
export interface OfferedCoupon {
  couponId?: string | number
  /** 2 is a rate, 3 an amount by chance, 4 pays the freight; any other takes an amount off. */
  couponType?: Numeric
  couponTypeValue?: string
  publishValue?: Numeric
  couponContent?: string
  effectiveStart?: string
  effectiveEnd?: string
  /** 1 can be had, 2 the member has it, 3 none is left. */
  receivedState?: Numeric
  /** How much of them is gone, in percent. */
  robbedRate?: Numeric
  description?: string
  /** 2 when it leads to the goods that it is for. */
  useState?: Numeric
}

export interface CouponOffers {
  categoryList?: { categoryId?: string | number; categoryName?: string }[]
  couponList?: OfferedCoupon[]
  pagination?: MallPagination
}

/** A coupon that a shop of the mall offers. */
export interface MallStoreCoupon {
  couponId?: string | number
  couponName?: string
  /** 1 takes an amount off, 2 is a rate, 3 an amount by chance. */
  couponType?: Numeric
  publishValue?: Numeric
  /** The most that chance may bring. */
  randomMax?: Numeric
  publishStartTime?: string
  publishEndTime?: string
  effectiveStart?: string
  effectiveEnd?: string
  /** 1 can be had, 2 the member has it, 3 none is left. */
  isReceive?: Numeric
  /** From which sum on it counts. */
  couponContent?: string
  /** What it is for. */
  useTypeValue?: string
  couponTypeValue?: string
  description?: string
  receivedNum?: Numeric
  publishNum?: Numeric
  /** How much of them is gone, in percent. */
  per?: Numeric
  receivePercent?: Numeric
  /** How many the member has, and how many each may have. */
  have?: Numeric
  red_rach_max?: Numeric
}
