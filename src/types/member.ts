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
  /** The balance of the inner wallet. */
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

/** A member's card record; `cardid` is its kind. */
export interface VirtualCard {
  id?: Numeric
  cardid?: Numeric
  integral?: Numeric
  balance?: Numeric
  /** The gift balance, which comes on top of `balance`. */
  givesurplusquota?: Numeric
}

/** What a member owns. */
export interface MemberAsset {
  /** The inner wallet, of internal and key-account members. */
  insideBalance?: Numeric
  walletBalance?: Numeric
  couponNum?: Numeric
  integral?: Numeric
}

/** A code to show at a till. */
type Code = string | number
export type MemberCode = Code | { payCode?: Code; memberCode?: Code; code?: Code }

/** A rule about where the inner wallet can be used. */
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

/** The barcode and the balances for the dialog with the member's codes. The QR code is in the answer's `data`. */
export interface UserCodes {
  barQrCode?: string | number
  balance?: Numeric
  integral?: Numeric
}

/** A description that members can choose for themselves. */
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
