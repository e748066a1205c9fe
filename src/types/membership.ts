import type { Numeric } from './wire'

/** Coupons that a level or a paid membership brings. The member claims `number` at a time, up to the limits. */
export interface MemberBenefit {
  id?: Numeric
  presentId?: Numeric
  name?: string
  /** 0: `couponRule` is an amount in yuan. 1: it is a discount rate. */
  couponType?: Numeric
  couponLimit?: Numeric
  couponRule?: Numeric
  number?: Numeric
  /** How long the coupons are valid: 2 this month, 3 for their own period, any other value today. */
  couponCycle?: Numeric
  /** 1 comes with the registration, 2 is to be claimed. */
  pattern?: Numeric
  limitDaily?: Numeric
  dailyNum?: Numeric
  limitMonthly?: Numeric
  monthlyNum?: Numeric
}

export interface MemberLevel {
  description?: string
  /** The points that lead to this level. */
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
