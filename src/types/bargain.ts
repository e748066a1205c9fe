import type { ShareRecord } from './rechargeTeam'
import type { Numeric } from './wire'

export interface BargainProfile {
  list_top_img?: string
  list_bottom_img?: string
  invite_img?: string
  invite_h_img?: string
  /** How far the content is from the top of the page, in per cent of the page's width. */
  invite_top?: Numeric
  help_img?: string
  help_top?: Numeric
}

export interface BargainActivity {
  id?: Numeric
  starttime?: string
  endtime?: string
  /** The app sends `partake_c` and `partake_d` back unchanged when it asks for the member's orders in the activity. */
  partake_c?: Numeric
  partake_d?: Numeric
  profile?: BargainProfile
}

/** A fuel order whose price the member's friends can lower, each by a part. */
export interface Bargain {
  pics?: string
  station?: string
  oil?: string
  guns?: Numeric
  orderno?: string
  paymoney?: Numeric
  /** `cut`: how many yuan friends can take off the price in all. `money`: how many they have taken off so far. */
  cut?: Numeric
  money?: Numeric
  /** 0 or -1 running, 1 succeeded, 2 failed. */
  status?: Numeric
  endtime?: string
  /** The picture and the name of the member who has started the bargain. */
  headimg?: string
  user?: string
}

export interface BargainOrder extends Bargain {
  id?: Numeric
  /** 1 once the member has started a bargain for this order. */
  iscut?: Numeric
  /** The id of the bargain. Only the orders in the member's list have this field. */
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

/** A gift that comes with a bargain. `type`: 1 coupons, 2 money, 3 points, 4 lottery draws. */
export interface BargainGift {
  type?: Numeric
  number?: Numeric
  name?: string
}

/** What the back end sends along with a bargain: how to share it, and whether this member can help. */
export interface BargainStanding {
  share?: ShareRecord
  profile?: BargainProfile
  /** 1: the member can help. 2 to 4: the bargain is over. 5: the member can't help any more. */
  ispartake?: Numeric
  /** True when the bargain is the member's own. */
  isuser?: boolean
}
