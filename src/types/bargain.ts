import type { ShareRecord } from './rechargeTeam'
import type { Numeric } from './wire'

export interface BargainProfile {
  list_top_img?: string
  list_bottom_img?: string
  invite_img?: string
  invite_h_img?: string
  /** Where the content begins, in hundredths of the width. */
  invite_top?: Numeric
  help_img?: string
  help_top?: Numeric
}

export interface BargainActivity {
  id?: Numeric
  starttime?: string
  endtime?: string
  /** What the question for its orders hands back. */
  partake_c?: Numeric
  partake_d?: Numeric
  profile?: BargainProfile
}

/** An order whose price friends may cut, or are cutting. */
export interface Bargain {
  pics?: string
  station?: string
  oil?: string
  guns?: Numeric
  orderno?: string
  paymoney?: Numeric
  /** How much can be cut, and how much is. */
  cut?: Numeric
  money?: Numeric
  /** 0 or -1 running, 1 succeeded, 2 failed. */
  status?: Numeric
  endtime?: string
  /** Who has begun it. */
  headimg?: string
  user?: string
}

export interface BargainOrder extends Bargain {
  id?: Numeric
  /** 1 once there is a bargain. */
  iscut?: Numeric
  /** That of the bargain. Nothing else tells it. */
  recordid?: Numeric
  isopen?: Numeric
  /** 1 when a failed bargain brings a gift pack. */
  isgive?: Numeric
}

export interface BargainHelper {
  url?: string
  user?: string
  money?: Numeric
}

/** Of kind 1 coupons, 2 money, 3 points, 4 draws. */
export interface BargainGift {
  type?: Numeric
  number?: Numeric
  name?: string
}

/** How the viewer stands to a bargain. */
export interface BargainStanding {
  share?: ShareRecord
  profile?: BargainProfile
  /** 1 may help, 2 to 4 it is over, 5 no more helps are allowed. */
  ispartake?: Numeric
  /** Whether it is their own. */
  isuser?: boolean
}
