import {
  applyInvoiceApi,
  couponBagInvoice,
  findOrderInfo,
  getMemberPaidMemberOrderDetailApi,
  type InvoiceForm,
  invoiceOrderShop,
  userInvoiceing,
} from '@/api/appApi'
import type { Endpoint, Fields } from '@/api/endpoint'
import { pageUrl, type Query } from '@/runtime'
import type { Numeric } from '@/types'
import { sub } from '@/utils/dates'
import { failureText } from '@/utils/failures'
import { num, numeric, parseJson } from '@/utils/values'
import { findInvoicablePackages } from './components/orderKinds'

type Orders = Query<'pagesInvoice/addinvoice'>

interface Application {
  send: Endpoint<Numeric, InvoiceForm>
  /** If the orders already have an invoice, gives the value that `next` needs. Otherwise undefined. */
  find: (orders: Orders) => Promise<Numeric | undefined>
  /** Gives the fields of the request that say which orders the invoice is for. */
  about: (
    orders: Orders,
    taxNumber: string,
  ) => Fields<'issend' | 'start' | 'end' | 'orderids', 'orderNo'> | Fields<'rateNo' | 'ids'>
  /** The address of the page to open when the invoice has been applied for. */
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

/** Gives the id of the orders' invoice record, if they have one. If the back end refuses to answer, they have none. */
async function findInvoice({ ishistory, ...orders }: Orders) {
  const [orderno] = orderNumbers(orders)
  const answer = await findOrderInfo({ orderno, isencry: 0, isHistory: ishistory ? 1 : 0 }).catch(failure => {
    if (!failureText(failure)) throw failure
    return undefined
  })
  return answer?.data?.recordid
}

const success = (urlNo: number) => (id?: Numeric) => pageUrl('pagesInvoice/success', { id, urlNo })

const INVOICABLE = 1

export const [FUEL, GOODS, PACKAGES, MEMBERSHIP] = [1, 2, 3, 4]

/** How to apply for an invoice for each kind of orders. The key is the `urlNo` in the page's address. */
export const applications: Record<number, Application> = {
  [FUEL]: { send: userInvoiceing, find: findInvoice, about: byNumber, next: success(FUEL) },
  [GOODS]: { send: invoiceOrderShop, find: findInvoice, about: byNumber, next: success(GOODS) },
  [PACKAGES]: {
    send: couponBagInvoice,
    // If the package has an invoice, gives an empty id, since the back end doesn't tell the invoice's real id.
    async find({ ids }) {
      const [id] = parseJson<Numeric[]>(ids, [])
      const months = Object.values(await findInvoicablePackages())
      return months.flat().some(order => String(order.id) === String(id)) ? undefined : numeric('')
    },
    about: ({ ids }, taxNumber) => ({ rateNo: taxNumber, ids: parseJson(ids, []) }),
    next: success(PACKAGES),
  },
  [MEMBERSHIP]: {
    send: applyInvoiceApi,
    async find({ orderno }) {
      const { data } = await getMemberPaidMemberOrderDetailApi({ orderNo: orderno })
      return num(data?.order?.isInvoice) === INVOICABLE ? undefined : numeric(orderno ?? '')
    },
    about: byNumber,
    next: orderno => pageUrl('pagesMember/paidment/detail', { orderno }),
  },
}
