import type { Numeric } from './wire'

/** An activity that a member promotes among friends. */
export interface ReferralActivity {
  id?: Numeric
  name?: string
  describe?: string
  img?: string
  /** The kinds of rewards, with commas between them. */
  giveType?: string
  /** The end of the activity: the time since 1970, in seconds or milliseconds. */
  endtime?: Numeric
  /** 5: the activity is listed, but can't be opened. */
  status?: Numeric
  /** How many friends the member has brought. */
  numbeOfNewRecruits?: Numeric
}

export interface ReferralPage {
  banner?: { index?: string }[]
  promotion?: ReferralActivity[]
}

export interface ReferralDetail {
  /** 0: the member is rewarded for what friends spend. 1: for what they recharge. */
  mode?: Numeric
  /** JSON. Its `banner.background` is the picture at the top of the page. */
  popularize?: string
  rule?: string
  involved?: string
  starttime?: string
  endtime?: string
  /** Within how many hours after a friend's order the member gets the commission. */
  settlementCycle?: Numeric
  /** The account to recharge is the first value in the first of these records. The app ignores the rest. */
  give?: Record<string, { oilid?: Numeric; name?: string }>[]
  title?: string
  describe?: string
  img?: string
  /** The member's own invitation code, for the friends whom they invite. */
  invitationCode?: string | number
}

/** How many friends a member has invited, and the rewards for them: `total…` is settled, `treat…` is still to come. */
export interface ReferralStats {
  totalNumber?: Numeric
  todayIsQuantity?: Numeric
  yesterdayIsQuantity?: Numeric
  totalMoney?: Numeric
  treatMoney?: Numeric
  totalIntegral?: Numeric
  treatIntegral?: Numeric
  totalCoupon?: Numeric
  treatCoupon?: Numeric
  totalGift?: Numeric
  treatGift?: Numeric
  totalLuck?: Numeric
  treatLuck?: Numeric
}

interface ReferredFriend {
  img?: string
  name?: string
  phone?: string | number
  time?: string
  /** For a friend of a friend: the name and phone number of the friend who has invited them. */
  inviteUserName?: string
  inviteUserPhone?: string | number
}

export interface Invitee extends ReferredFriend {
  /** 0 until the invitation takes effect. */
  status?: Numeric
}

export interface ReferralReward extends ReferredFriend {
  num?: Numeric
}
