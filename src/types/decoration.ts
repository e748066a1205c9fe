import type { Numeric } from './wire'

export interface DecoGoods {
  state?: Numeric
  productId?: string | number
  defaultProductId?: string | number
  goodsId?: string | number
  goodsName?: string
  name?: string
  mainImage?: string
  goodsImage?: string
  img?: string
  marketPrice?: Numeric
  goodsPrice?: Numeric
  productPrice?: Numeric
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
