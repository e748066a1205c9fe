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
  /** Set when the price is that of super members. */
  isSupper?: Numeric | boolean
}

export interface CheckoutCoupon {
  couponCode?: string | number
  /** What it takes off. */
  discount?: Numeric
  /** The mall has chosen it for this order. */
  checked?: Numeric | boolean
  /** 2 is a rate, 4 pays the freight; any other takes an amount off. */
  couponType?: Numeric
  value?: Numeric
  content?: string
  useTime?: string
  description?: string
}

/** What one shop has in an order. */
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

/** What a buyer of virtual goods has to tell the shop. */
export interface ReserveField {
  reserveNameId?: string | number
  reserveName?: string
  /** 1 a phone number, 2 an identity card, 3 a number, 4 a text, 5 an e-mail address. */
  reserveType?: Numeric
  /** 1 when it has to be there. */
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
  /** Whether invoices for the value-added tax can be had. */
  isVatInvoice?: Numeric | boolean
  /** 1 for goods that are sent, 2 for virtual ones. */
  isVirtualGoods?: Numeric
  memberIntegral?: Numeric
  /** How many points make a yuan. */
  integralScale?: Numeric
  /** How many points can be used. */
  integralList?: Numeric[]
  /** 102 a group, 103 a presale, 105 a group whose price falls with its size. */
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

/** What the mall's cashier knows of a payment. */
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
  /** What the inner wallet doesn't pay for. */
  walletAstrict?: { astrictClassifyName?: string }[]
  /** 2 when the order couldn't be created, 3 once it is; any other isn't decided yet. */
  dealState?: Numeric
  failReason?: string
}

/** How a payment goes on; without an `actionType` in the payment app. */
export interface MallPayment {
  actionType?: string
  /** What WeChat needs, or an address. */
  data?: string | PayMsg
}

/** Whom an invoice of the mall is for. */
export interface MallInvoiceTitle {
  invoiceId?: string | number
  /** 1 a person, 2 a company. */
  titleType?: Numeric
  /** 1 an ordinary invoice, 2 one for the value-added tax. */
  invoiceType?: Numeric
  invoiceTitle?: string
  companyName?: string
  taxCode?: string
  /** 1 names the goods, 2 their categories. */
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
