import type { Numeric } from './wire'

/** A gift that is bought with points. */
export interface PointsGift {
  id?: Numeric
  name?: string
  pics?: string
  integral?: Numeric
  overplus?: Numeric
  /** The period in which a member can get this gift `getnum` times: 1 a week, 2 a month, 3 a quarter. */
  timeLimit?: Numeric
  getnum?: Numeric
  userResidue?: Numeric
  detail?: string
}

export interface GiftExchange {
  id?: Numeric
  /** 1 a coupon, 0 goods. */
  gifttype?: Numeric
  giftname?: string
  pics?: string
  integral?: Numeric
  createtime?: string
  /** 0 while the member can undo the exchange. */
  disable?: Numeric
}

/** Something that the member was given, by a sign-in for example. */
export interface MemberGift {
  presentid?: Numeric
  item?: string
  number?: Numeric
  giftname?: string
  detail?: string
  gettime?: string
  /** 1 once the member has collected the gift. */
  isexchange?: Numeric
}

export interface PointsSummary {
  countIntegral?: Numeric
  grandIntegral?: Numeric
  deadlineIntegral?: Numeric
  deadlineTime?: string | null
}

/** A change of the member's points, as the back end of the member's card lists it. */
export interface CardPointsRecord {
  name?: string
  number?: Numeric
  time?: string
  numberafter?: Numeric
}

/** A change of the member's points, as the back end of the service areas lists it. */
export interface PointsRecord {
  type?: Numeric
  remark?: string
  createTime?: string
  number?: Numeric
}

export interface SignPlanDay {
  id?: Numeric
  day?: Numeric
  proid?: Numeric
  /** 1 an ordinary day, any other value the day with the large gift. */
  type?: Numeric
  rule?: { number?: Numeric; type?: Numeric }[]
}

export interface SignState {
  /** 2 once the member has signed in today, 3 once the whole plan is done. */
  isSign?: Numeric
  signDay?: Numeric
  perfectTypeList?: SignPlanDay[]
}
