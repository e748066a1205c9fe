import type { OrderPage, PayMsg } from './order'
import type { Numeric } from './wire'

/** A gift card on sale. */
export interface BuyableGiftCard {
  id?: string | number
  name?: string
  imageUrl?: string
  /** The balance of the card when it is bought. If it is missing, `faceValue` counts. */
  issueAmount?: Numeric
  faceValue?: Numeric
  /** How the card can be bought: 1 with money, 2 with points, 3 with both. */
  buyLimit?: Numeric
  cashPrice?: Numeric
  pointsPrice?: Numeric
  mixPointsPrice?: Numeric
  mixCashPrice?: Numeric
  /** How many of these cards a member can buy in all, how many this member can still buy, and how many are left. */
  perPersonLimit?: Numeric
  remainPerPersonCount?: Numeric
  remainTotalCount?: Numeric
  useRule?: string
}

/** A page of gift cards on sale, or all of them at once. */
export type BuyableGiftCards = BuyableGiftCard[] | OrderPage<BuyableGiftCard>

/** The fields of a gift card that are the same for the member's own cards and for given ones. */
interface IssuedGiftCard {
  id?: string | number
  /** The id that the kind of card has as a `BuyableGiftCard`. */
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
  /** 0: the card is disabled. */
  enableStatus?: Numeric
  /** 1: not bound. 2: bound to its member, who can't give the card away any more. */
  bindStatus?: Numeric
  useRule?: string
  desc?: string
}

/** A gift card that a member holds. */
export interface UserGiftCard extends IssuedGiftCard {
  /** 2: the card can only be given away as a whole. */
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

/** How much a member can still spend from gift cards, and from how many cards. */
export interface GiftCardStats {
  totalBalance?: Numeric
  totalCount?: Numeric
}

/** The answer to a purchase of gift cards: the order, and what the pay app needs. */
export interface GiftCardPurchase extends PayMsg {
  orderNo?: string
  /** 1 unpaid, 2 paid, 3 failed, 4 cancelled, 5 refunded. */
  payStatus?: Numeric
  /** Other names of `package_str` and `timeStamp`. */
  package?: string
  timestamp?: string
}
