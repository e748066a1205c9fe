import type { MallGoods } from './mallGoods'

/** A goods that an operator has picked; some write its name and picture in short. */
export interface DecoGoods extends MallGoods {
  name?: string
  img?: string
}

/** A block of a decorated page; those of the type "tuijianshangpin" hold goods in `data.info`. */
export interface DecoItem {
  type?: string
  is_show?: boolean
  data?: { info?: DecoGoods[] }
}

export interface DecoTopic {
  name?: string
  /** JSON: a list of `DecoItem`. */
  data?: string
}
