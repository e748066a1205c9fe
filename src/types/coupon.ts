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
  /** The id of the member's own copy of the coupon. */
  ucid?: Numeric
  id?: Numeric
  /** For giving the coupon to a friend. `ucouponid`: the id of the member's copy. `userid`: the member's id. */
  ucouponid?: Numeric
  userid?: Numeric
  name?: string
  /** The kind: 0 general, 1 fuel, 2 goods, 3 recharge, 4 gift, 5 partner, 6 car wash. */
  pattern?: Numeric
  /** For a gift: 1 limited in uses or time (see `state`), 2 a gift coupon, 3 physical gifts. */
  subtype?: Numeric
  /** What limits a gift or a car wash coupon: 1 the number of uses, 2 the time, 3 the amount. */
  state?: Numeric
  /** 2: the value is a discount rate. 3: the coupon has no value, but is exchanged for goods. */
  couponType?: Numeric
  /** 1 for a coupon of the convenience stores, which opens on a page of its own. */
  couponResource?: Numeric
  cardid?: Numeric
  /** 1 once the coupon is used. */
  isuse?: Numeric
  /** 0 once the coupon has expired. */
  valid?: Numeric
  /** 1: may be given to a friend. */
  isgive?: Numeric
  couponNum?: Numeric
  usercount?: Numeric
  canusecount?: Numeric
  money?: Numeric
  /** What has to reach the coupon's threshold: 0 the amount really paid, 2 the quantity, otherwise the order amount. */
  thresholdType?: Numeric
  rules?: CouponRule[]
  useStartTime?: string
  useEndTime?: string
  starTime?: string
  endTime?: string
  gettime?: string
  overtime?: string
  /** 1: valid between two dates. 2: valid for `use_time`, which begins `usableTime` after the member got the coupon. */
  usetype?: Numeric
  use_start_time?: string
  use_end_time?: string
  /** `usableTime` and `use_time` are in milliseconds. */
  usableTime?: Numeric
  use_time?: Numeric
  /** 1: the coupon can't be used on certain weekdays. Any other value: on certain days of the month. */
  unavailabletype?: Numeric
  unavailabletime?: string
  times?: ClosedTime[]
  couponNumber?: string
  carNamber?: string
  pics?: string
  remark?: string
  couponRule?: string
  /** 1: the coupon is bound to a car. 2: the member has to bind it to a car first. */
  usebinding?: Numeric
  daycount?: Numeric
  plateNumber?: string
  gifts?: { name?: string; number?: Numeric }[]
  stationname?: string
  oilgasname?: string
}

/** A gift that the member hasn't collected yet. The code for the staff is in `numbercode`, not in `couponNumber`. */
export interface PresentedGift extends Coupon {
  numbercode?: string | number
}

/** A coupon of the convenience stores. */
export interface ConvenienceCoupon {
  id?: Numeric
  ucid?: Numeric
  userid?: Numeric
  couponId?: Numeric
  /** 1: the member picks the goods up. 2: the goods are delivered. */
  type?: Numeric
  /** The name: lists send `couponName`, the coupon's own page gets `name`. */
  couponName?: string
  name?: string
  /** 2: `money` is a discount rate. 3: the coupon has no threshold. */
  couponType?: Numeric
  progress?: Numeric
  /** 2: the threshold in `progress` is a number of pieces. Otherwise it is an amount in yuan. */
  discountType?: Numeric
  money?: Numeric
  /** 1 once the coupon is used, 2 once it has expired. */
  useStatus?: Numeric
  /** The same values as in `useStatus`. The app uses `status` only if `useStatus` is missing. */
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
  /** `saleType`: the kind of promotion, which gives the coupon its name. `progress`: the threshold. */
  rules?: { saleType?: Numeric; progress?: Numeric }
}

/** A coupon that the points shop gives away for some of its goods. */
export interface PointsCouponOffer {
  couponId?: Numeric
  /** 1: the member picks the goods up. 2: the goods are delivered. */
  type?: Numeric
  /** 1 takes an amount off, 2 is a discount rate, 3 has no threshold. */
  couponType?: Numeric
  money?: Numeric
  progress?: Numeric
  /** How many of these coupons the member may still claim. */
  unReceiveCount?: Numeric
  /** 1 once the member has the coupon. */
  isReceive?: Numeric
  /** 2: `start` and `end` are dates. Otherwise valid from `start` hours after the claim, for `end` hours. */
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
  /** The kind of coupon, as in `Coupon`. Always 5, and only sent in the list of all coupons. */
  pattern?: Numeric
  /** 1 takes an amount off, 2 is a discount rate, 3 is exchanged for goods. */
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
  /** 2: `threshold` is a number of pieces. Otherwise it is an amount in yuan. */
  discountType?: Numeric
  couponExplain?: string
  shops?: { shopName?: string }[]
  pics?: string
}

/** How many coupons the member has in one state, such as expired. `number`: all kinds together. `types`: each kind. */
export interface CouponCount {
  status?: Numeric
  number?: Numeric
  types?: { type?: Numeric; number?: Numeric; subTypeTotals?: { type?: Numeric; number?: Numeric }[] }[]
}

/** A coupon that a fuel station accepts. */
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
  /** The code that the staff of a store scan or type. */
  entityCode?: string | number
  coupon?: {
    couponName?: string
    /** 0 takes `couponValue` off, 1 gives the discount rate `discountRule`. */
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
  /** 2 is a discount rate, 4 pays the freight; any other takes an amount off. */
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

/** One of the gifts that members get when they scan a printed code. */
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

/** Whether the member can get the gifts of a printed code: only if the first four fields are all true. */
export interface LinkLimits {
  /** The member hasn't reached the limit per member. */
  countReceive?: boolean
  /** The member hasn't reached the limit per day. */
  dayReceive?: boolean
  /** The member belongs to the group that the gifts are for. */
  memberReceive?: boolean
  /** Some gifts are left. */
  totalReceiveNumber?: boolean
  /** The member has collected the gifts already. */
  isReceive?: boolean
}

/** What the back end sends along with the gifts of a printed code: how many are left, a picture, and the rules. */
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
  /** 2 is a discount rate, 3 a random amount, 4 pays the freight; any other takes an amount off. */
  couponType?: Numeric
  couponTypeValue?: string
  publishValue?: Numeric
  couponContent?: string
  effectiveStart?: string
  effectiveEnd?: string
  /** 1: the member can take the coupon. 2: the member has it. 3: none is left. */
  receivedState?: Numeric
  /** The share of these coupons that members have taken, in per cent. */
  robbedRate?: Numeric
  description?: string
  /** 2 when the coupon leads to a list of the goods that it is for. */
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
  /** 1 takes an amount off, 2 is a discount rate, 3 a random amount. */
  couponType?: Numeric
  publishValue?: Numeric
  /** The highest amount that a coupon of type 3 can bring. */
  randomMax?: Numeric
  publishStartTime?: string
  publishEndTime?: string
  effectiveStart?: string
  effectiveEnd?: string
  /** 1: the member can take the coupon. 2: the member has it. 3: none is left. */
  isReceive?: Numeric
  /** The smallest amount of an order for which the coupon can be used, in words. */
  couponContent?: string
  /** What the coupon can be used for, in words. */
  useTypeValue?: string
  couponTypeValue?: string
  description?: string
  receivedNum?: Numeric
  publishNum?: Numeric
  /** The share of these coupons that members have taken, in per cent. */
  per?: Numeric
  receivePercent?: Numeric
  /** `have`: how many of these coupons the member has. `red_rach_max`: how many each member can have. */
  have?: Numeric
  red_rach_max?: Numeric
}
