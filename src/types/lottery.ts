import type { Numeric } from './wire'

export interface LotteryPrize {
  id?: Numeric
  name?: string
  /** What the lattice calls it. */
  shownames?: string
  pic?: string
  /** 1 nothing, 2 another draw, anything else a prize. */
  type?: Numeric
}

export interface Lottery {
  id?: Numeric
  /** 1 when a member without draws may go on with points. */
  isUseIntegral?: Numeric
  /** The member's points, and how many one draw costs. */
  integral?: Numeric
  useIntegral?: Numeric
  /** How many draws can still be paid with points. */
  use_integralNumber?: Numeric
  remark?: string
  rule?: string
  /** 1 when sharing it brings another draw. */
  isshare?: Numeric
  sharetitle?: string
  sharedesc?: string
  shareimg?: string
  bgimage?: string
}

/** What comes beside the prizes. */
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

/** What a claim needs to know of a win. */
export interface LotteryAward {
  recordid?: Numeric
  itemid?: Numeric
  /** Stands for an empty `itemid`. */
  prizeid?: Numeric
  name?: string
}

export interface LotteryDraw extends LotteryAward {
  /** As the type of a prize; without one the draw has no result. */
  type?: Numeric
  /** Where the prize stands among the lottery's, from 0. */
  index?: Numeric
  /** 1 when the prize is sent to the member. */
  isshipping?: Numeric
  itemname?: string
  /** The draws left after this one. */
  num?: Numeric
  lottery?: { name?: string; pic?: string }
}

/** A draw of the member's, as their record lists it. */
export interface LotteryRecord extends LotteryAward {
  prizetype?: Numeric
  pics?: string
  grade?: Numeric
  recordtime?: string
  isshipping?: Numeric
  /** 0 until the prize has gone out. */
  isexchange?: Numeric
  kaddress?: string
  phone?: string | number
}

export interface ShippingAddress {
  sname?: string
  phone?: string
  address?: string
  /** The same as `address`, as it comes back. */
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
  /** 0 before it begins, 1 while it runs. */
  state?: Numeric
}
