import type { Numeric } from './wire'

/** What a member of a team gets: of kind 1 money, 2 points, 3 coupons, 4 draws. */
export interface TeamGift {
  grouptype?: Numeric
  givenumber?: Numeric
  name?: string
  /** The same as `name`, where one rule is shown. */
  givename?: string
}

/** What is paid: with `pattern` 2 at once `money`; with `prepay` 1 first `beforemoney`; else `doormoney`. */
export interface TeamPrice {
  pattern?: Numeric
  money?: Numeric
  prepay?: Numeric
  beforemoney?: Numeric
  doormoney?: Numeric
}

export interface TeamRule extends TeamPrice {
  id?: Numeric
  groupnumber?: Numeric
  gives?: TeamGift[]
}

export interface TeamActivity {
  id?: Numeric
  /** 2: a fixed recharge, where teams of any size get gifts. */
  pattern?: Numeric
  rules?: TeamRule[]
}

export interface TeamActivities {
  openGroup?: TeamActivity
  privateGroup?: TeamActivity
}

/** A team as lists have it. */
export interface ListedTeam extends TeamPrice {
  teamid?: Numeric
  groupid?: Numeric
  ruleid?: Numeric
  /** What its gifts are worth, in yuan. */
  worths?: Numeric
  givemoney?: Numeric
  /** 1 forming, 2 formed, 3 failed. */
  groupstatus?: Numeric
  groupnumber?: Numeric
  neednumber?: Numeric
  endtime?: string
  /** Of a member's own: 0 not paid in full, 1 done, 2 on its way. */
  finish?: Numeric
  /** 1 when the first payment is made. */
  isok?: Numeric
}

/** A rule, and with a team's number also how far that team is. */
export interface TeamRuleDetail extends TeamRule {
  givemoney?: Numeric
  worths?: Numeric
  /** 0 running, 1 ended. */
  state?: Numeric
  endtime?: string
  groupstatus?: Numeric
  /** The places still open. */
  needuser?: Numeric
  teamuserid?: Numeric
  /** How many members of a formed team haven't paid. */
  succeed?: Numeric
}

export interface TeamMember {
  headimage?: string
  userid?: Numeric
  teamid?: Numeric
  /** Both are 0 while they have paid nothing. */
  finish?: Numeric
  isok?: Numeric
}

export interface TeamProfile {
  odetail_img?: string
  odetail_h_img?: string
  /** Where the content begins, in hundredths of the width. */
  odetail_top?: Numeric
}

/** What a shared link shows; some answers have the second names. */
export interface ShareRecord {
  slinks?: string
  stitles?: string
  scontents?: string
  spics?: string
  sharetitle?: string
  sharecontent?: string
  sharepic?: string
}

/** What a page in WeChat's browser needs for a payment, as orders for the balance have it. */
export interface BalanceOrder {
  orderno?: string
  appId?: string
  timestamp?: string
  noncestr?: string
  prepayid?: string
  signType?: string
  sign?: string
}
