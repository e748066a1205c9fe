import type { Numeric } from './wire'

/** A gift for each member of a team. `grouptype`: 1 money, 2 points, 3 coupons, 4 lottery draws. */
export interface TeamGift {
  grouptype?: Numeric
  givenumber?: Numeric
  name?: string
  /** Sent in place of `name` when the app asks for a single rule. */
  givename?: string
}

/** The first payment is `money` if `pattern` is 2. If not, it is `beforemoney` if `prepay` is 1, else `doormoney`. */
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
  /** 2: the amount to recharge is the same for all teams, and even a small team gets gifts. */
  pattern?: Numeric
  rules?: TeamRule[]
}

export interface TeamActivities {
  openGroup?: TeamActivity
  privateGroup?: TeamActivity
}

/** A team as the back end sends it in a list of teams. */
export interface ListedTeam extends TeamPrice {
  teamid?: Numeric
  groupid?: Numeric
  ruleid?: Numeric
  /** What the team's gifts are worth, in yuan. */
  worths?: Numeric
  givemoney?: Numeric
  /** 1 forming, 2 formed, 3 failed. */
  groupstatus?: Numeric
  groupnumber?: Numeric
  neednumber?: Numeric
  endtime?: string
  /** For a team of the member: 0 not paid in full, 1 paid in full, 2 the payment is under way. */
  finish?: Numeric
  /** 1 once the member has made the first payment. */
  isok?: Numeric
}

/** The amounts and gifts of a recharge in a team. If the request names a team, the answer also tells its state. */
export interface TeamRuleDetail extends TeamRule {
  givemoney?: Numeric
  worths?: Numeric
  /** 0 running, 1 ended. */
  state?: Numeric
  endtime?: string
  groupstatus?: Numeric
  /** How many places in the team are still open. */
  needuser?: Numeric
  teamuserid?: Numeric
  /** How many members of a formed team haven't paid. */
  succeed?: Numeric
}

export interface TeamMember {
  headimage?: string
  userid?: Numeric
  teamid?: Numeric
  /** Both fields are 0 while the member has paid nothing. */
  finish?: Numeric
  isok?: Numeric
}

export interface TeamProfile {
  odetail_img?: string
  odetail_h_img?: string
  /** How far the content is from the top of the page, in per cent of the page's width. */
  odetail_top?: Numeric
}

/** A link to share, with its texts and picture. Some answers use the names that begin with "share". */
export interface ShareRecord {
  slinks?: string
  stitles?: string
  scontents?: string
  spics?: string
  sharetitle?: string
  sharecontent?: string
  sharepic?: string
}

/** An order for a recharge, with the parameters for paying in WeChat's browser. */
export interface BalanceOrder {
  orderno?: string
  appId?: string
  timestamp?: string
  noncestr?: string
  prepayid?: string
  signType?: string
  sign?: string
}
