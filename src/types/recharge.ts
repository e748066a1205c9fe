import type { Numeric } from './wire'

/** What a member gets for a recharge of at least `threshold`. */
export interface RechargeTier {
  re_charge_money?: Numeric
  threshold?: Numeric
  giveMoney?: Numeric
  giveIntegral?: Numeric
  /** The gifts. */
  addsss?: { number?: Numeric }[]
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
