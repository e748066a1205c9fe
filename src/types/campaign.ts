import type { Numeric } from './wire'

/** A question of the form that a member fills in for gifts. The whole record goes back, with the answer in `val`. */
export interface InformationField {
  name?: string
  /** The kind of answer, such as "text", "time" or "platenumber". */
  type?: string
  /** True when the member has to answer, despite the name. */
  isNull?: boolean
  val?: string
}

export interface InformationGift {
  addname?: string
  number?: Numeric
  /** 1 to 5: money, points, a lottery draw, a coupon, a thing. */
  type?: Numeric
}

export interface InformationActivity {
  pro?: { starttime?: string; endtime?: string; remark?: string }
  content?: InformationField[]
  rule?: InformationGift[]
}
