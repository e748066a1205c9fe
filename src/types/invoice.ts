import type { Numeric } from './wire'

/** What an order has cost, and how much of it an invoice may name. */
export interface OrderAmounts {
  /** Before discounts. */
  countprice?: Numeric
  discount?: Numeric
  paymoney?: Numeric
  useGiveBalance?: Numeric
  canInvoiceMoney?: Numeric
}

/** An order that has no invoice yet, as all its kinds send it. */
export interface InvoicableOrder extends OrderAmounts {
  id?: string | number
  orderno?: string
  /** What a station has sold, and how much of it. */
  oil?: string
  number?: Numeric
  station?: string
  /** The coupon package. */
  name?: string
  shopName?: string
  paytime?: string
  createTime?: string
  money?: Numeric
}

/** The orders of a month. */
export interface InvoicableMonth {
  key?: string
  value?: InvoicableOrder[]
}

/** One of the orders that an invoice covers. */
export interface InvoicedOrder extends OrderAmounts {
  orderno?: string
}

/** What a station has issued, or failed to. */
export interface InvoiceReceipt {
  id?: string | number
  stationName?: string
  stationPics?: string
  money?: Numeric
  /** Links to the invoice as PDF, as OFD and as XML. */
  fpurl?: string
  ofd?: string
  xml?: string
  errors?: string
  status?: Numeric
  orderList?: InvoicedOrder[]
}

/** An application for invoices and what has come of it. */
export interface InvoiceRecord {
  id?: string | number
  /** 1 an ordinary invoice, any other one for the value-added tax. */
  style?: Numeric
  /** 0 waiting, 1 issued in part, 2 issued, 3 failed; the others depend on the style. */
  status?: Numeric
  /** Of an issued one: -1 being reversed, 0 valid, 1 reversed in part, 2 reversed. */
  conditions?: Numeric
  /** 1 as long as something may still happen to it. */
  actives?: Numeric
  /** 1 when it may be reversed and issued again. */
  invoicerush?: Numeric
  /** 0 a person, any other one a company. */
  invoicetype?: Numeric
  invoicetitle?: string
  invoicenumber?: string
  email?: string
  time?: string
  money?: Numeric
  receipts?: InvoiceReceipt[]
  orders?: InvoicedOrder[]
}

/** Who an invoice is made out to. */
export interface InvoiceTitle {
  id?: string | number
  /** 1 a company, 0 a person. */
  type?: Numeric
  title?: string
  /** The tax number. */
  number?: string
  address?: string
  phone?: string
  deposit?: string
  account?: string
  remark?: string
}
