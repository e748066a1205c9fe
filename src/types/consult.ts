import type { Numeric } from './wire'

/** A member's talk with customer service. */
export interface Consult {
  ident?: string
  createTime?: string
}

export interface ConsultConfig {
  /** The hours in which customer service answers. */
  config?: { startTime?: string; endTime?: string }
}

export interface ConsultMessage {
  id?: Numeric
  /** The id of a message that has just been sent, if the answer has no `id`. */
  detailsId?: Numeric
  /** 1 from the member, 2 from the staff. */
  type?: Numeric
  /** 1 or absent: `content` is a text. 2: `content` is the address of a picture. */
  pattern?: Numeric
  content?: string
  /** A date text. The app sorts messages by comparing these texts. */
  createTime?: string
  isRead?: boolean | Numeric
}
