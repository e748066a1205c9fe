import type { Numeric } from './wire'

/** A question in a form that members fill in to get gifts. The app sends the record back with the answer in `val`. */
export interface InformationField {
  name?: string
  /** The kind of answer, such as "text", "time" or "platenumber". */
  type?: string
  /** True when the member has to answer this question, although `isNull` suggests the opposite. */
  isNull?: boolean
  val?: string
}

export interface InformationGift {
  addname?: string
  number?: Numeric
  /** 1 money, 2 points, 3 a lottery draw, 4 a coupon, 5 a physical gift. */
  type?: Numeric
}

export interface InformationActivity {
  pro?: { starttime?: string; endtime?: string; remark?: string }
  content?: InformationField[]
  rule?: InformationGift[]
}
