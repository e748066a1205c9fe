import type { Numeric } from './wire'

/** A gift that comes with a recharge. */
export interface RechargeGift {
  /** 0 balance, 1 points, 2 coupons, 3 draws of a lottery. */
  type?: Numeric
  name?: string
  number?: Numeric
  /** True or 1: the gift is given as often as `threshold` (see `RechargeTier`) fits into the recharged amount. */
  isover?: boolean | Numeric
}

/** What a member gets for a recharge of at least `threshold`. */
export interface RechargeTier {
  id?: Numeric
  re_charge_money?: Numeric
  threshold?: Numeric
  giveMoney?: Numeric
  giveIntegral?: Numeric
  /** The same as `giveMoney`. The pages of the recharge read this field. */
  sendmoney?: Numeric
  detailid?: Numeric
  detail?: string
  remark?: string
  addsss?: RechargeGift[]
}

/** An account of a stored-value card, with its recharge activities. */
export interface RechargeAccount {
  id?: Numeric
  name?: string
  oils?: { oil?: string }[]
  list?: RechargeTier[][]
}

/** What comes along with a recharge of a certain amount. */
export interface RechargeActivity {
  id?: Numeric
  presents?: { name?: string; num?: Numeric }[]
}

/** A coupon that adds an amount to a recharge. */
export interface RechargeCoupon {
  id?: Numeric
  name?: string
  subMount?: Numeric
  useMount?: Numeric
  startTime?: string
  endTime?: string
  /** 0 when the coupon can't be combined with the gifts of a recharge. */
  isrecharge?: Numeric
}

/** An account of the member's stored-value card. */
export interface CardAccount {
  id?: Numeric
  name?: string
  oils?: { oilsidentifier?: string }[]
  /** 1 when the account can be recharged. */
  isrecharge?: Numeric
  minRechargeDoor?: Numeric
}

export interface StoredValueCard {
  balance?: Numeric
  /** The gift balance, which comes on top of `balance`. */
  givesurplusquota?: Numeric
  cardAccounts?: CardAccount[]
  balanceAccounts?: { accountid?: Numeric; balance?: Numeric; give?: Numeric }[]
  /** 1 when the card may hold no more than `maxBalance`. */
  isOpenBalanceCheck?: Numeric
  maxBalance?: Numeric
}

/** A change of the balance of a stored-value card. */
export interface BalanceRecord {
  id?: Numeric
  name?: string
  time?: string
  balance?: Numeric
  giving?: Numeric
  balanceafter?: Numeric
}

export interface BalanceBanner {
  bannerimg?: string
  type?: Numeric
  url?: string
  appId?: string
}
