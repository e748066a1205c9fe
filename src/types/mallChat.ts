import type { MallUserCenter } from './mall'
import type { MallOrderLine, MallOrderSummary } from './mallOrder'
import type { Numeric } from './wire'

/** A goods as the chat with a shop shows and sends it. */
export interface ChatGoods {
  goodsId?: string | number
  productId?: string | number
  goodsName?: string
  goodsImage?: string
  goodsPrice?: Numeric
}

interface ChatOrderHead {
  orderSn?: string
  orderStateValue?: string
  createTime?: string
}

/** An order as it is sent: with one of its products. */
export interface ChatOrder extends ChatOrderHead, Omit<ChatGoods, 'goodsId'> {
  deliverMethod?: Numeric
  shopType?: Numeric
  specValues?: string
}

/** An order as a chat about it begins with it. */
export interface ShownOrder extends ChatOrderHead {
  orderProductList?: ChatGoods[]
}

/** An order of the member's, as the chat with its shop lists it. */
export interface OwnOrder extends Omit<MallOrderSummary, 'orderProductListVOList'> {
  createTime?: string
  orderProductList?: MallOrderLine[]
}

/** The chat that a page is about to open. */
export interface ChatBaseInfo extends Omit<MallUserCenter, 'isSuper'> {
  storeId?: string | number
  storeLogo?: string
  storeName?: string
  source?: 'goods' | 'order' | 'store' | 'chat_list'
  /** The goods or the order that the chat begins with. */
  showData?: ChatGoods & ShownOrder
}

export interface ShopMessage {
  msgId?: string | number
  /** 1 a text, 2 a picture, 3 a goods, 4 an order, 5 a common question. */
  msgType?: Numeric
  /** JSON, in the form of the kind. */
  msgContent?: string
  addTime?: string
  /** 1 from the member, 2 from the shop. */
  userType?: Numeric
  /** 1 once the other side has read it. */
  msgState?: Numeric
  vendorAvatar?: string
}

/** A shop that the member has talked to, with the last message. */
export interface ChatContact extends Omit<ShopMessage, 'userType' | 'msgState'> {
  storeId?: string | number
  storeName?: string
  /** How many of the shop's messages the member hasn't read. */
  receiveMsgNumber?: Numeric
  memberId?: Numeric
  memberName?: string
  memberAvatar?: string
}

export interface ShopQuestion {
  msgContent?: string
  /** What the shop has prepared as its answer. */
  msgReply?: string
  /** 1 when it is on offer. */
  isShow?: Numeric
}

/** A goods that the member has looked at. */
export interface SeenGoods extends Omit<ChatGoods, 'goodsPrice'> {
  productPrice?: Numeric
}

/** A kind of notices, and how many of it aren't read. */
export interface NoticeKind {
  tplTypeCode?: string
  msgName?: string
  msgNum?: Numeric
}

/** A picture that was sent to the mall. */
export interface MallUpload {
  url?: string
  path?: string
  width?: Numeric
  height?: Numeric
}
