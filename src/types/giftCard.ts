import type { OrderPage, PayMsg } from './order'
import type { Numeric } from './wire'

/** A gift card on sale. */
export interface BuyableGiftCard {
  id?: string | number
  name?: string
  imageUrl?: string
  /** What is on the card once it is bought; `faceValue` where this is absent. */
  issueAmount?: Numeric
  faceValue?: Numeric
  /** How it is bought: 1 money, 2 points, 3 both. */
  buyLimit?: Numeric
  cashPrice?: Numeric
  pointsPrice?: Numeric
  mixPointsPrice?: Numeric
  mixCashPrice?: Numeric
  /** How many a member may buy in all, and how many of them are left. */
  perPersonLimit?: Numeric
  remainPerPersonCount?: Numeric
  remainTotalCount?: Numeric
  useRule?: string
}

/** A page of gift cards on sale, or all of them at once. */
export type BuyableGiftCards = BuyableGiftCard[] | OrderPage<BuyableGiftCard>

/** What is told of a gift card in a member's hands and of one on its way to another member. */
interface IssuedGiftCard {
  id?: string | number
  /** The kind of card, as it is on sale. */
  giftCardId?: string | number
  giftCardName?: string
  giftCardNo?: string
  imageUrl?: string
  balance?: Numeric
  giftAmount?: Numeric
  startTime?: string
  expireTime?: string
  /** 1 usable, 2 expired, 3 used up. */
  cardStatus?: Numeric
  /** 0 disabled. */
  enableStatus?: Numeric
  /** 1 not bound, 2 bound: it can't be given away any more. */
  bindStatus?: Numeric
  useRule?: string
  desc?: string
}

/** A gift card that a member holds. */
export interface UserGiftCard extends IssuedGiftCard {
  /** 2: it can only be given away as a whole. */
  status?: Numeric
  canGift?: Numeric | boolean
  isGifted?: boolean
}

/** A gift card, or a part of one, given from one member to another. */
export interface GiftRecord extends IssuedGiftCard {
  giftTime?: string
  /** 1 waiting for the recipient, 2 taken, 3 refused, 4 taken back. */
  giftStatus?: Numeric
  fromUserName?: string
  fromUserPhone?: string | number
  toUserName?: string
  toUserPhone?: string | number
  remark?: string
}

/** A member found by phone, to whom a gift may go. */
export interface GiftRecipient {
  id?: string | number
  nickname?: string
  phone?: string | number
  headImg?: string
}

/** A change of a gift card's balance. */
export interface GiftCardConsumption {
  id?: string | number
  /** 1 spent, 2 refunded, 3 given, 4 a gift taken back, 5 a gift refused, 6 bound, 7 adjusted. */
  type?: Numeric
  changeAmount?: Numeric
  balanceAfter?: Numeric
  consumeTime?: string
  giftCardNo?: string
  giftCardName?: string
  name?: string
}

export interface GiftCardConsumeStats {
  consumeAmount?: Numeric
  consumeCount?: Numeric
  refundAmount?: Numeric
  /** From how many cards something was spent. */
  cardCount?: Numeric
}

/** All that a member can still spend from gift cards, and from how many. */
export interface GiftCardStats {
  totalBalance?: Numeric
  totalCount?: Numeric
}

/** What a purchase of gift cards gives: its order, and what the payment goes on with. */
export interface GiftCardPurchase extends PayMsg {
  orderNo?: string
  /** 1 unpaid, 2 paid, 3 failed, 4 cancelled, 5 refunded. */
  payStatus?: Numeric
  /** Other names of `package_str` and `timeStamp`. */
  package?: string
  timestamp?: string
}
