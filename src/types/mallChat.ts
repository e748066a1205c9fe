import type { MallUserCenter } from './mall'
import type { MallOrderLine, MallOrderSummary } from './mallOrder'
import type { Numeric } from './wire'

/** An item as the chat with a shop shows and sends it. */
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

/** An order in a chat message, with one of its products. */
export interface ChatOrder extends ChatOrderHead, Omit<ChatGoods, 'goodsId'> {
  deliverMethod?: Numeric
  shopType?: Numeric
  specValues?: string
}

/** The order from whose page the member has opened a chat. The chat shows it as a card that the member can send. */
export interface ShownOrder extends ChatOrderHead {
  orderProductList?: ChatGoods[]
}

/** One of the member's orders at the shop, in the list from which the member sends an order to the chat. */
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
  /** The goods or the order from which the member has opened the chat. */
  showData?: ChatGoods & ShownOrder
}

export interface ShopMessage {
  msgId?: string | number
  /** 1 a text, 2 a picture, 3 an item, 4 an order, 5 a common question. */
  msgType?: Numeric
  /** JSON. The record in it depends on `msgType`. */
  msgContent?: string
  addTime?: string
  /** 1 from the member, 2 from the shop. */
  userType?: Numeric
  /** 1 once the other side has read the message. */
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
  /** The answer that the shop has prepared. */
  msgReply?: string
  /** 1 when the chat offers this question. */
  isShow?: Numeric
}

/** An item that the member has looked at. */
export interface SeenGoods extends Omit<ChatGoods, 'goodsPrice'> {
  productPrice?: Numeric
}

/** A kind of notices, and how many of them the member hasn't read. */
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
