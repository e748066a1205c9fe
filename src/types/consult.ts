import type { Numeric } from './wire'

/** A member's talk with customer service. */
export interface Consult {
  ident?: string
  createTime?: string
}

export interface ConsultConfig {
  /** The hours of the service. */
  config?: { startTime?: string; endTime?: string }
}

export interface ConsultMessage {
  id?: Numeric
  /** The answer to a message that was sent may call its id so. */
  detailsId?: Numeric
  /** 1 from the member, 2 from the staff. */
  type?: Numeric
  /** 1 a text, which is what an absent one means too; 2 the address of a picture. */
  pattern?: Numeric
  content?: string
  /** These texts sort by time. */
  createTime?: string
  isRead?: boolean | Numeric
}
