import type { MallAddress } from './mall'
import type { PayMsg } from './order'
import type { Numeric } from './wire'

/** A line of an order that isn't placed yet. */
export interface CheckoutLine {
  productId?: string | number
  goodsId?: string | number
  cartId?: string | number
  goodsName?: string
  image?: string
  specValues?: string
  price?: Numeric
  buyNum?: Numeric
  /** Set when `price` is the lower price for super members. */
  isSupper?: Numeric | boolean
}

export interface CheckoutCoupon {
  couponCode?: string | number
  /** How many yuan the coupon takes off the order. */
  discount?: Numeric
  /** Set when the mall has chosen this coupon for the order. */
  checked?: Numeric | boolean
  /** The kind of coupon: 2 a discount rate, 4 a coupon for the freight, any other value an amount in yuan. */
  couponType?: Numeric
  value?: Numeric
  content?: string
  useTime?: string
  description?: string
}

/** One shop's part of an order. */
export interface CheckoutStore {
  storeId?: string | number
  storeName?: string
  shopType?: Numeric
  /** 1 by courier, 2 to be picked up, 3 by a rider. */
  defaultDeliveryMethod?: Numeric
  productList?: CheckoutLine[]
  sendProductList?: { goodsName?: string; num?: Numeric }[]
  availableCouponList?: CheckoutCoupon[]
  goodsAmount?: Numeric
  totalAmount?: Numeric
  originalExpressFee?: Numeric
  totalDiscount?: Numeric
}

/** A field that the buyer of virtual goods fills in for the shop. */
export interface ReserveField {
  reserveNameId?: string | number
  reserveName?: string
  /** 1 a phone number, 2 an identity card, 3 a number, 4 a text, 5 an e-mail address. */
  reserveType?: Numeric
  /** 1 when the member has to fill in the field. */
  isRequired?: Numeric
  reserveValue?: string
}

/** An order with its prices, before it is placed. */
export interface CheckoutPreview {
  storeGroupList?: CheckoutStore[]
  /** Coupons of the mall itself. */
  availableCouponList?: CheckoutCoupon[]
  availableFreightCouponList?: CheckoutCoupon[]
  totalAmount?: Numeric
  totalDiscount?: Numeric
  /** Set when the member can have an invoice for the value-added tax. */
  isVatInvoice?: Numeric | boolean
  /** 1 for goods that are sent, 2 for virtual ones. */
  isVirtualGoods?: Numeric
  memberIntegral?: Numeric
  /** How many points make a yuan. */
  integralScale?: Numeric
  /** The amounts of points that the member can choose to pay with. */
  integralList?: Numeric[]
  /** 102 a group purchase, 103 a presale, 105 a group purchase whose price falls with the size of the group. */
  promotionType?: Numeric
  promotionId?: string | number
  presellInfo?: { type?: Numeric; presellState?: Numeric; firstPrice?: Numeric; secondPrice?: Numeric }
  ladderGroupInfo?: { ladderGroupState?: Numeric; firstPrice?: Numeric; secondPrice?: Numeric }
  reserveNameList?: ReserveField[]
  orderReserveList?: ReserveField[]
}

/** An order that somebody else has put together for the member. */
export interface PreparedOrder {
  memberAddress?: MallAddress
  integral?: Numeric
  reserveInfo?: ReserveField[]
}

/** The data for the page on which the member pays an order: the amount, the balances and the ways to pay. */
export interface MallPayInfo {
  paySn?: string
  needPay?: Numeric
  balanceAvailable?: Numeric
  walletBalanceAvailable?: Numeric
  giftCardBalanceAvailable?: Numeric
  integralAvailable?: Numeric
  isGiftCard?: Numeric | boolean
  showComboPay?: Numeric | boolean
  onlyShowComboPay?: Numeric | boolean
  /** The categories of goods that the inner wallet can't pay for. */
  walletAstrict?: { astrictClassifyName?: string }[]
  /** 2: the mall couldn't create the order. 3: it has created the order. Any other value: it is still working on it. */
  dealState?: Numeric
  failReason?: string
}

/** The mall's answer when the member pays an order. If the member has to pay outside the app, it says where. */
export interface MallPayment {
  /** "native" or "redirect": a pay page opens. Missing: WeChat opens if the member has to pay there. */
  actionType?: string
  /** The address of a pay page, or the parameters for WeChat. */
  data?: string | PayMsg
}

/** Whom an invoice of the mall is for. */
export interface MallInvoiceTitle {
  invoiceId?: string | number
  /** 1 a person, 2 a company. */
  titleType?: Numeric
  /** 1: an ordinary invoice. 2: an invoice for the value-added tax. */
  invoiceType?: Numeric
  invoiceTitle?: string
  companyName?: string
  taxCode?: string
  /** 1: the invoice names the goods. 2: it names their categories. */
  invoiceContent?: Numeric
  receiverEmail?: string
  registerAddr?: string
  registerPhone?: string
  bankName?: string
  bankAccount?: string
  receiverName?: string
  receiverMobile?: string
  receiverAddress?: string
  isDefault?: Numeric
}
