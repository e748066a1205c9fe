import type { Numeric } from './wire'

/** What an order has cost, and for how much of that an invoice can be issued. */
export interface OrderAmounts {
  /** Before discounts. */
  countprice?: Numeric
  discount?: Numeric
  paymoney?: Numeric
  useGiveBalance?: Numeric
  canInvoiceMoney?: Numeric
}

/** An order that has no invoice yet. Each kind of order fills only some of the fields. */
export interface InvoicableOrder extends OrderAmounts {
  id?: string | number
  orderno?: string
  /** The fuel that a station has sold, and the quantity. An order of goods has only the quantity. */
  oil?: string
  number?: Numeric
  station?: string
  /** For a coupon package: its name. */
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

/** An invoice that a station has issued, or has failed to issue. */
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

/** An application for invoices, and its outcome. */
export interface InvoiceRecord {
  id?: string | number
  /** 1 an ordinary invoice, any other value one for the value-added tax. */
  style?: Numeric
  /** 0 waiting, 1 issued in part, 2 issued, 3 failed. What further values mean depends on `style`. */
  status?: Numeric
  /** For an issued invoice: -1 being reversed, 0 valid, 1 reversed in part, 2 reversed. */
  conditions?: Numeric
  /** 1 while the state can still change. */
  actives?: Numeric
  /** 1 when the invoice can be reversed and issued again. */
  invoicerush?: Numeric
  /** 0 a person, any other value a company. */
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
