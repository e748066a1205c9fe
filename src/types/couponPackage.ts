import type { Numeric } from './wire'

/** One way to pay a package: 1 with money, 2 with points, 3 with both. */
export interface PackagePrice {
  id?: Numeric
  priceType?: Numeric
  money?: Numeric
  integral?: Numeric
}

/** A bundle of coupons, given free or sold. */
export interface CouponPackage {
  id?: Numeric
  name?: string
  image?: string
  /** How many coupons it holds. */
  num?: Numeric
  /** 1 is free. */
  getType?: Numeric
  /** 1 shows the stock. */
  isSurplus?: Numeric
  surplus?: Numeric
  inventory?: Numeric
  usernumber?: Numeric
  jindu?: Numeric
  /** 2 as long as the member may have more of it. */
  limitStatus?: Numeric
  startTime?: string
  endTime?: string
  /** The ways to pay: "1" the member's card, "2" WeChat; without any, both. */
  payName?: string
  priceList?: PackagePrice[]
  notice?: string
  userLimit?: Numeric
  /** 2 leaves out the station. */
  isRecommend?: Numeric
}

export interface CouponRule {
  id?: Numeric
  /** In a general coupon, the kind that the rule is about. */
  pattern?: Numeric
  /** 1 takes an amount off, 2 is a rate, 3 adds an amount, 4 is exchanged. */
  type?: Numeric
  useMount?: Numeric
  subMount?: Numeric
  commodityNames?: string
  /** 1: goes together with other offers. */
  ispays?: Numeric
  /** 1: several of them for one order. */
  isover?: Numeric
  stations?: { name?: string }[]
  oilgas?: { name?: string }[]
}

/** Coupons of one kind inside a package. */
export interface PackageCoupon {
  patten?: Numeric
  couponName?: string
  rule?: CouponRule[]
  /** 1 between two dates, 2 for a time after it was claimed. */
  usetype?: Numeric
  useStartTime?: string
  useEndTime?: string
  /** Milliseconds. */
  useTime?: Numeric
  num?: Numeric
}

export interface CouponPackageDetail {
  bag?: CouponPackage
  couponBagDetail?: PackageCoupon[]
  priceList?: PackagePrice[]
  limitStatus?: Numeric
}

/** What the member has claimed or bought. */
export interface PackagePurchase {
  id?: Numeric
  orderno?: string
  bagName?: string
  payTime?: string
  money?: Numeric
  integral?: Numeric
  payStatus?: Numeric
  getType?: Numeric
  number?: Numeric
}

export interface RecommendedStation {
  id?: string | number
  name?: string
  distance?: Numeric
}

/** A membership on sale. */
export interface MembershipOffer {
  id?: Numeric
  name?: string
  price?: Numeric
  originalPrice?: Numeric
  /** 2 shows what `recommend` says. */
  isRecommend?: Numeric
  recommend?: string
  remark?: string
  /** Lines, separated by ";". */
  rule?: string
  number?: Numeric
  canPayNumber?: Numeric
  endPurchasingDate?: string
  giveList?: MembershipRight[]
}

export interface MembershipRight {
  type?: Numeric
  /** 2: every month. */
  giftPeriod?: Numeric
  number?: Numeric
  name?: string
}

/** A member and the memberships that they may buy. */
export interface MembershipState {
  headimage?: string
  userName?: string
  userId?: Numeric
  phone?: string | number
  isSuperVip?: boolean | Numeric
  lastTime?: string
  balance?: Numeric
  paidMembers?: MembershipOffer[]
}

export interface MembershipPurchase {
  orderNo?: string
  pardName?: string
  payTime?: string
  totalMoney?: Numeric
  /** 1 may be invoiced, 3 is. */
  isInvoice?: Numeric
  status?: Numeric
}

export interface MembershipOrder {
  order?: {
    userName?: string
    pardName?: string
    createTime?: string
    payTime?: string
    payname?: string
    startTime?: string
    endTime?: string
    price?: Numeric
    number?: Numeric
    totalMoney?: Numeric
    isInvoice?: Numeric
  }
  invoice?: { money?: Numeric; fpurl?: string; fpjpg?: string }[]
  /** Other than 0 while something is still to come. */
  status?: Numeric
}
