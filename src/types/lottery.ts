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
  /** The number of points that the member has. */
  integral?: Numeric
  /** The number of points that one draw costs. */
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
  /** The number of free draws that the member has left. */
  number?: Numeric
  luckdraw?: Lottery
}

export interface LotteryWinner {
  username?: string
  phone?: string | number
  luckdrawname?: string
}

/** A prize that the member has won. When the member claims it, the app sends these ids. */
export interface LotteryAward {
  recordid?: Numeric
  itemid?: Numeric
  /** The app sends this id when `itemid` is empty. */
  prizeid?: Numeric
  name?: string
}

export interface LotteryDraw extends LotteryAward {
  /** The `type` of the `LotteryPrize` that was drawn. If it is missing, the app reports an error. */
  type?: Numeric
  /** The position of the prize in the lottery's list, from 0. */
  index?: Numeric
  /** 1 when the prize is sent to the member. */
  isshipping?: Numeric
  itemname?: string
  /** The number of draws that the member has left after this draw. */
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
  /** The address that the member gave for an earlier prize. The form for a new prize proposes it as the `address`. */
  kaddress?: string
}

/** A lottery in the list on the welfare page (`pages/welfare`). */
export interface LotteryOffer {
  id?: Numeric
  name?: string
  /** The kind of game: 1 and 5 a board of prizes, 2 a wheel, 3 blind boxes, 4 a scratch card. */
  activityType?: Numeric
  startTime?: string
  endTime?: string
  /** 0 before the lottery begins, 1 while it runs. */
  state?: Numeric
}
