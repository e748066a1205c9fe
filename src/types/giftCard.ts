import type { OrderPage, PayMsg } from './order'
import type { Numeric } from './wire'

/** A gift card on sale. */
export interface BuyableGiftCard {
  id?: string | number
  name?: string
  imageUrl?: string
  /** The balance of the card when it is bought. If this field is missing, the balance is `faceValue`. */
  issueAmount?: Numeric
  faceValue?: Numeric
  /** How the card can be bought: 1 with money, 2 with points, 3 with both. */
  buyLimit?: Numeric
  cashPrice?: Numeric
  pointsPrice?: Numeric
  mixPointsPrice?: Numeric
  mixCashPrice?: Numeric
  /** How many gift cards of this kind each member can buy in all. */
  perPersonLimit?: Numeric
  remainPerPersonCount?: Numeric
  remainTotalCount?: Numeric
  useRule?: string
}

/** A page of gift cards on sale, or all of them at once. */
export type BuyableGiftCards = BuyableGiftCard[] | OrderPage<BuyableGiftCard>

/** The fields that `UserGiftCard` and `GiftRecord` have in common. */
interface IssuedGiftCard {
  id?: string | number
  /** The id of the kind of card. `BuyableGiftCard` has it as `id`. */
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

/** The member whom the giver has found by phone number, to give them a gift card. */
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
  /** The number of cards with which the member has paid. */
  cardCount?: Numeric
}

/** The total balance of the gift cards that a member can still use, and the number of these cards. */
export interface GiftCardStats {
  totalBalance?: Numeric
  totalCount?: Numeric
}

/** The answer when a member buys gift cards: the order, and the parameters for paying it in an app such as WeChat. */
export interface GiftCardPurchase extends PayMsg {
  orderNo?: string
  /** 1 unpaid, 2 paid, 3 failed, 4 cancelled, 5 refunded. */
  payStatus?: Numeric
  /** Some answers have these two fields instead of `package_str` and `timeStamp`. */
  package?: string
  timestamp?: string
}
