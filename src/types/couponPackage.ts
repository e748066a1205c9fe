import type { Numeric } from './wire'

/** A way to pay for a package. `priceType`: 1 with money, 2 with points, 3 with both. */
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
  /** How many coupons the package holds. */
  num?: Numeric
  /** 1: the package is free. */
  getType?: Numeric
  /** 1: the app shows the stock. */
  isSurplus?: Numeric
  surplus?: Numeric
  inventory?: Numeric
  usernumber?: Numeric
  jindu?: Numeric
  /** 1: the member has reached the limit for this package. 2: the member can still get it. */
  limitStatus?: Numeric
  startTime?: string
  endTime?: string
  /** The ways to pay: "1" with the member's card, "2" with WeChat. If the text is missing, both. */
  payName?: string
  priceList?: PackagePrice[]
  notice?: string
  userLimit?: Numeric
  /** 2: the popup for the purchase doesn't ask which station or employee has recommended the package. */
  isRecommend?: Numeric
}

export interface CouponRule {
  id?: Numeric
  /** In a general coupon, what the rule applies to: 1 fuel, 2 goods, 3 recharges, any other value gifts. */
  pattern?: Numeric
  /** 1 takes an amount off, 2 is a discount rate, 3 adds an amount, 4 is exchanged for goods. */
  type?: Numeric
  useMount?: Numeric
  subMount?: Numeric
  commodityNames?: string
  /** 1: can be combined with other offers. */
  ispays?: Numeric
  /** 1: one order can use several of these coupons. */
  isover?: Numeric
  stations?: { name?: string }[]
  oilgas?: { name?: string }[]
}

/** Coupons of one kind inside a package. */
export interface PackageCoupon {
  patten?: Numeric
  couponName?: string
  rule?: CouponRule[]
  /** 1: valid between two dates. 2: valid for `useTime` after the member has claimed the coupon. */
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

/** A package that the member has claimed or bought. */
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
  /** 2: the app shows the text of `recommend`. */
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
  /** 2: given every month. Otherwise once. */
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
  /** 1: the member can apply for an invoice. 3: the invoice has been issued. */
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
  /** 0: the order no longer changes. Any other value: it still does, for example because an invoice is being issued. */
  status?: Numeric
}
