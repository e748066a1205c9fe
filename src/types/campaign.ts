import type { Numeric } from './wire'

/** One question of the form for which a member gets gifts. It goes back with all that it came with. */
export interface InformationField {
  name?: string
  /** How it is answered, such as "text", "time" or "platenumber". */
  type?: string
  /** Whether it has to be answered. */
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
