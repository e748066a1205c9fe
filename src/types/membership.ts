import type { Numeric } from './wire'

/**
 * Coupons that members get for their level or their paid membership. Each claim gives `number` coupons. Members can
 * claim up to `limitDaily` times a day and `limitMonthly` times a month.
 */
export interface MemberBenefit {
  id?: Numeric
  presentId?: Numeric
  name?: string
  /** 0: `couponRule` is an amount in yuan. 1: it is a discount rate. */
  couponType?: Numeric
  couponLimit?: Numeric
  couponRule?: Numeric
  number?: Numeric
  /** How long the coupons are valid: 2 this month, 3 for a set period, any other value only today. */
  couponCycle?: Numeric
  /** 1: the member gets the coupons when registering. 2: the member has to claim them. */
  pattern?: Numeric
  limitDaily?: Numeric
  dailyNum?: Numeric
  limitMonthly?: Numeric
  monthlyNum?: Numeric
}

export interface MemberLevel {
  description?: string
  /** The number of points that a member needs to reach this level. */
  growthNum?: Numeric
  benefitId?: Numeric
  useExplain?: string
  presents?: MemberBenefit[]
}

export interface RechargeOption {
  limitMoney?: Numeric
  presents?: { name?: string; num?: Numeric; expireMonth?: Numeric }[]
}

export interface MembershipPackage {
  id?: Numeric
  name?: string
  nowPrice?: Numeric
  price?: Numeric
}

export interface PaidMembership {
  id?: Numeric
  isPaidUser?: boolean
  currentOrder?: { name?: string }
  expiryTime?: string
  useExplain?: string
  benefits?: MemberBenefit[]
  rules?: MembershipPackage[]
}

/** A store that accepts the coupons of levels and paid memberships. */
export interface BenefitStore {
  id?: Numeric
  service_area_partition_name?: string
  store_name?: string
}
