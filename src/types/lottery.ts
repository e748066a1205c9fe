import type { Numeric } from './wire'

export interface LotteryPrize {
  id?: Numeric
  name?: string
  /** The board of prizes shows this name in place of `name`. */
  shownames?: string
  pic?: string
  /** 1 no prize, 2 another draw, any other value a prize. */
  type?: Numeric
}

export interface Lottery {
  id?: Numeric
  /** 1 when a member who has no draws left can pay for more with points. */
  isUseIntegral?: Numeric
  /** The member's points, and how many one draw costs. */
  integral?: Numeric
  useIntegral?: Numeric
  /** How many draws can still be paid with points. */
  use_integralNumber?: Numeric
  remark?: string
  rule?: string
  /** 1: the member gets another draw by sharing the lottery. */
  isshare?: Numeric
  sharetitle?: string
  sharedesc?: string
  shareimg?: string
  bgimage?: string
}

/** What the back end sends along with the prizes of a lottery. */
export interface LotteryState {
  /** The member's draws left. */
  number?: Numeric
  luckdraw?: Lottery
}

export interface LotteryWinner {
  username?: string
  phone?: string | number
  luckdrawname?: string
}

/** A win, with the ids that the member's claim sends. */
export interface LotteryAward {
  recordid?: Numeric
  itemid?: Numeric
  /** The claim sends this id when `itemid` is empty. */
  prizeid?: Numeric
  name?: string
}

export interface LotteryDraw extends LotteryAward {
  /** The `type` of the prize. If it is missing, the draw has no result. */
  type?: Numeric
  /** The position of the prize in the lottery's list, from 0. */
  index?: Numeric
  /** 1 when the prize is sent to the member. */
  isshipping?: Numeric
  itemname?: string
  /** The draws left after this one. */
  num?: Numeric
  lottery?: { name?: string; pic?: string }
}

/** A past draw of the member. */
export interface LotteryRecord extends LotteryAward {
  prizetype?: Numeric
  pics?: string
  grade?: Numeric
  recordtime?: string
  isshipping?: Numeric
  /** 0 until the prize has been sent. */
  isexchange?: Numeric
  kaddress?: string
  phone?: string | number
}

export interface ShippingAddress {
  sname?: string
  phone?: string
  address?: string
  /** The address of an earlier claim. A new claim sends the address in `address`. */
  kaddress?: string
}

/** A lottery as the welfare centre lists it. */
export interface LotteryOffer {
  id?: Numeric
  name?: string
  /** 1 lattice, 2 wheel, 3 blind boxes, 4 scratch card, 5 nine-grid. */
  activityType?: Numeric
  startTime?: string
  endTime?: string
  /** 0 before the lottery begins, 1 while it runs. */
  state?: Numeric
}
