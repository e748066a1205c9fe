import type { Numeric } from './wire'

export interface MemberInfo {
  id?: Numeric
  phone?: string | number
  name?: string
  nickname?: string
  headImg?: string
  headimage?: string
  sex?: Numeric
  birthday?: string
  createTime?: string
  memberCode?: string | number
  integral?: Numeric
  /** The balance of the inner wallet, which internal and key-account members have. */
  walletBalance?: Numeric
  /** The name of the member's level, such as "黄金会员". */
  currentGrade?: string
  cardid?: Numeric
  ucardid?: Numeric
  userid?: Numeric
  appid?: string
  tags?: string[]
  isInsideUser?: boolean
  isKeyAccountUser?: boolean
  isStoreUser?: boolean
  isStoredUser?: boolean
  isPaidUser?: boolean
  isOpenEvaluate?: Numeric
}

/** A member's card, with its points and balance. `cardid` is the id of the kind of card. */
export interface VirtualCard {
  id?: Numeric
  cardid?: Numeric
  integral?: Numeric
  balance?: Numeric
  /** Money that the member has received as a gift. It isn't included in `balance`. */
  givesurplusquota?: Numeric
}

/** What a member owns. */
export interface MemberAsset {
  /** The balance of the inner wallet, which internal and key-account members have. */
  insideBalance?: Numeric
  walletBalance?: Numeric
  couponNum?: Numeric
  integral?: Numeric
}

/** A code to show at a till. */
type Code = string | number
export type MemberCode = Code | { payCode?: Code; memberCode?: Code; code?: Code }

/** A rule that says in which stores and for which goods the inner wallet can be used. */
export interface WalletLimit {
  id?: Numeric
  limitName?: string
  /** 1: the wallet can be used in the stores below. 2: it can't be used there. */
  storeLimitType?: Numeric
  storeClassifyNames?: string[]
  storeNames?: string[]
  goodsClassifyNames?: string[]
}

export interface WalletLimits {
  hasLimit?: boolean
  defaultDisplay?: WalletLimit | null
  fullList?: WalletLimit[]
}

/** The member's barcode, balance and points. The same answer has the member's QR code in `data`. */
export interface UserCodes {
  barQrCode?: string | number
  balance?: Numeric
  integral?: Numeric
}

/** A label with which members can describe themselves. */
export interface MemberLabel {
  id?: Numeric
  tagName?: string
}

/** How a member takes part in invitations and in the daily sign-in. */
export interface UserPro {
  isInvitation?: boolean
  isSign?: boolean
  invitationNumber?: string
  /** How many days the member has signed in without a break. */
  signNumber?: Numeric
}

export interface SignInPrize {
  name?: string
  number?: Numeric
  icon?: string
}

/** Pictures of the licences that a lorry driver has sent in to be certified. */
export interface MemberVerified {
  driveFace?: string
  driveBack?: string
  steerFace?: string
  steerBack?: string
  isTruckRights?: Numeric
}
