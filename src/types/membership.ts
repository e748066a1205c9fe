import type { Numeric } from './wire'

/** Coupons that come with a level or a paid membership: some at a time, up to a limit of times. */
export interface MemberBenefit {
  id?: Numeric
  presentId?: Numeric
  name?: string
  /** 0 takes an amount off, 1 is a discount. */
  couponType?: Numeric
  couponLimit?: Numeric
  couponRule?: Numeric
  number?: Numeric
  /** 2 is valid this month, 3 for its own period, any other for the day. */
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

/** A store where the coupons of members count. */
export interface BenefitStore {
  id?: Numeric
  service_area_partition_name?: string
  store_name?: string
}
