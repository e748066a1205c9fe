import type { Numeric } from './wire'

/** What an order has cost, and the amount for which an invoice can be issued. */
export interface OrderAmounts {
  /** The price of the order before discounts. */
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
  /** The kind of fuel. Only orders of fuel have it. */
  oil?: string
  /** The quantity of the fuel or of the goods. */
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

/** A member's request for one or more invoices, and its outcome. */
export interface InvoiceRecord {
  id?: string | number
  /** 1: an ordinary invoice. Any other value: an invoice for the value-added tax. */
  style?: Numeric
  /** 0 waiting, 1 issued in part, 2 issued, 3 failed. What further values mean depends on `style`. */
  status?: Numeric
  /** For an issued invoice: -1 is being reversed (冲红), 0 still valid, 1 reversed in part, 2 reversed. */
  conditions?: Numeric
  /** 1 while `status` or `conditions` can still change. */
  actives?: Numeric
  /** 1 when the member can have the invoice reversed and a new one issued. */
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
