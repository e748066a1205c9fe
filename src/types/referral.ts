import type { Numeric } from './wire'

/** An activity that a member promotes among friends. */
export interface ReferralActivity {
  id?: Numeric
  name?: string
  describe?: string
  img?: string
  /** The kinds of its rewards, with commas between them. */
  giveType?: string
  /** Since 1970, in seconds or milliseconds. */
  endtime?: Numeric
  /** 5: it is listed but can't be opened. */
  status?: Numeric
  /** How many friends the member has brought. */
  numbeOfNewRecruits?: Numeric
}

export interface ReferralPage {
  banner?: { index?: string }[]
  promotion?: ReferralActivity[]
}

export interface ReferralDetail {
  /** 0 for what friends consume, 1 for what they recharge. */
  mode?: Numeric
  /** JSON: the `background` of its `banner` is the picture at the top. */
  popularize?: string
  rule?: string
  involved?: string
  starttime?: string
  endtime?: string
  /** How many hours after a friend's order its commission comes. */
  settlementCycle?: Numeric
  /** The first value of the first one names the account that is recharged. */
  give?: Record<string, { oilid?: Numeric; name?: string }>[]
  title?: string
  describe?: string
  img?: string
  /** The member's own, for the friends whom they invite. */
  invitationCode?: string | number
}

/** What a member's friends have brought: of each kind what is settled (total) and what is still to come (treat). */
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
  /** Who has invited a friend of a friend. */
  inviteUserName?: string
  inviteUserPhone?: string | number
}

export interface Invitee extends ReferredFriend {
  /** 0 until the invitation counts. */
  status?: Numeric
}

export interface ReferralReward extends ReferredFriend {
  num?: Numeric
}
