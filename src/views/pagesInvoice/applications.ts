import { applyInvoiceApi, couponBagInvoice, invoiceOrderShop, userInvoiceing } from '@/api/appApi'
import type { Endpoint } from '@/api/endpoint'
import { pageUrl, type Query } from '@/runtime'
import type { Numeric } from '@/types'
import { sub } from '@/utils/dates'
import { parseJson } from '@/utils/values'

type Orders = Query<'pagesInvoice/addinvoice'>

interface Application {
  send: Endpoint<Numeric>
  /** What it says of the orders. */
  about: (orders: Orders, taxNumber: string) => object
  /** The page that follows. */
  next: (given?: Numeric) => string
}

export const orderNumbers = ({ orders }: Orders): string[] => parseJson(orders, [])

const byNumber: Application['about'] = ({ start, end, orderno, ...orders }) => ({
  ...(orderno && { orderNo: orderno }),
  issend: 2,
  start: end ? sub(start) : '',
  end: start ? sub(end) : '',
  orderids: JSON.stringify(orderNumbers(orders)),
})

const success = (urlNo: number) => (id?: Numeric) => pageUrl('pagesInvoice/success', { id, urlNo })

export const [FUEL, GOODS, PACKAGES, MEMBERSHIP] = [1, 2, 3, 4]

/** The ways to apply for an invoice, by the number that the pages hand on. */
export const applications: Partial<Record<number, Application>> = {
  [FUEL]: { send: userInvoiceing, about: byNumber, next: success(FUEL) },
  [GOODS]: { send: invoiceOrderShop, about: byNumber, next: success(GOODS) },
  [PACKAGES]: {
    send: couponBagInvoice,
    about: ({ ids }, taxNumber) => ({ rateNo: taxNumber, ids: parseJson(ids, []) }),
    next: success(PACKAGES),
  },
  [MEMBERSHIP]: {
    send: applyInvoiceApi,
    about: byNumber,
    next: orderno => pageUrl('pagesMember/paidment/detail', { orderno }),
  },
}
