import { computed, ref, type ComputedRef } from 'vue'
import { getCouponCardBagPage, getStationInvoiceConfig, getUserInvoicableOrderPage } from '@/api/appApi'
import { getInvoiceOrderShop } from '@/api/shopApi'
import { categoryunit } from '@/domain/fuel'
import { orderAmounts } from '@/domain/invoice'
import { memberCard } from '@/domain/member'
import type { PageQueries } from '@/runtime'
import { useRootStore } from '@/store'
import type { InvoicableMonth, InvoicableOrder } from '@/types'
import { getLatelySixMonth, getLatelyThreeMonth, getLatelyYear, type DateRange } from '@/utils/dateRanges'
import { dateFormat } from '@/utils/dates'
import type { Filled } from '@/utils/lists'
import { roundMoney, toPrice } from '@/utils/money'
import { listOf, num } from '@/utils/values'

/** What the list says of an order. */
export interface OrderText {
  head: string
  title?: string
  note?: string
  price: string
  priceName?: string
  invoicable?: string
  /** If the invoice can't cover the whole price: the amounts that explain why, by their labels. */
  amounts?: Record<string, string>
}

/** One list of orders. A kind of orders can have several, such as recent and older ones. */
export interface OrderPart {
  name: string
  find: () => Promise<InvoicableMonth[]>
  /** Gives the query for `pagesInvoice/addinvoice`, the page that applies for the invoice. */
  apply: (orders: InvoicableOrder[]) => { [Name in PageQueries['pagesInvoice/addinvoice']]?: string | number }
}

export interface OrderKind {
  name: string
  parts: Filled<OrderPart>
  /** The amount in yuan for which an order can have an invoice. */
  worth: (order: InvoicableOrder) => number
  describe: (order: InvoicableOrder) => OrderText
}

const numbers = (orders: InvoicableOrder[]) => JSON.stringify(orders.map(({ orderno }) => orderno))
const worth = ({ canInvoiceMoney, money }: InvoicableOrder) => num(canInvoiceMoney, num(money))
const time = (text?: string) => dateFormat(text, 'YYYY.MM.DD HH:mm')

/**
 * Finds the fuel orders that can have an invoice. If `orderno` is given, finds only this order. But if this order
 * already has its invoice, finds all the others instead.
 */
async function findFuel(orderno?: string): Promise<InvoicableMonth[]> {
  const months = listOf((await getUserInvoicableOrderPage({ orderno })).data)
  return !orderno || months.some(({ value }) => value?.length) ? months : findFuel()
}

const recent = (orderno?: string): OrderPart => ({
  name: '最近订单开票',
  find: () => findFuel(orderno),
  apply: orders => ({ orders: numbers(orders), urlNo: 1 }),
})

const history: OrderPart = {
  name: '历史订单开票',
  find: async () => listOf((await getUserInvoicableOrderPage({ isHistory: 1 })).data),
  apply: orders => ({ orders: numbers(orders), ishistory: 1, urlNo: 1 }),
}

export const [FUEL_ORDERS, GOODS_ORDERS] = ['燃品开票', '商品开票']

const fuel = (parts: Filled<OrderPart>): OrderKind => ({
  name: FUEL_ORDERS,
  parts,
  worth,
  describe(order) {
    const { oil, number, paymoney, canInvoiceMoney } = order
    return {
      head: time(order.paytime || order.createTime),
      title: oil ? order.station : order.name,
      note: oil && `${oil} ${number ?? ''}${categoryunit(oil)}`,
      price: toPrice(paymoney),
      invoicable: `￥${canInvoiceMoney ?? 0}`,
      amounts: num(paymoney) === num(canInvoiceMoney) ? undefined : orderAmounts(order),
    }
  },
})

/** Gives the coupon packages that can have an invoice, by their month. */
export const findInvoicablePackages = async () =>
  (await getCouponCardBagPage({ vcardId: useRootStore().vuex_user.cardid, invoiceStatus: 1 })).data ?? {}

const packages: OrderKind = {
  name: '券包开票',
  parts: [
    {
      name: '',
      async find() {
        return Object.entries(await findInvoicablePackages()).map(([key, value]) => ({ key, value }))
      },
      apply: orders => ({ orders: numbers(orders), urlNo: 3, ids: JSON.stringify(orders.map(({ id }) => id)) }),
    },
  ],
  worth: ({ money }) => num(money),
  describe: ({ createTime, name, money }) => ({ head: time(createTime), title: name, price: toPrice(money) }),
}

const period = (name: string, [start, end]: DateRange): OrderPart => ({
  name,
  async find() {
    const { phone } = useRootStore().vuex_user
    return [{ value: (await getInvoiceOrderShop({ isInvoice: 0, phone, start, end })).data }]
  },
  apply: orders => ({ orders: numbers(orders), end, start, urlNo: 2 }),
})

const goods = (): OrderKind => ({
  name: GOODS_ORDERS,
  parts: [
    period('近三个月', getLatelyThreeMonth()),
    period('近半年', getLatelySixMonth()),
    period('近一年', getLatelyYear()),
  ],
  worth,
  describe: ({ orderno, shopName, number, money }) => ({
    head: `订单号:${orderno || '-'}`,
    title: shopName,
    note: `数量：${number ?? '-'}`,
    price: String(roundMoney(money)),
    priceName: '实付款',
  }),
})

async function offersPackages(): Promise<boolean> {
  const { cardid } = await memberCard()
  return !!cardid && num((await getStationInvoiceConfig({ cardId: cardid })).data) === 1
}

/** The kinds of orders that can have an invoice. `orderno` narrows the first list, as in `findFuel`. */
export function useOrderKinds(orderno?: string): ComputedRef<Filled<OrderKind>> {
  const root = useRootStore()
  const first = recent(orderno)
  const goodsKind = goods()
  const hasPackages = ref(false)
  offersPackages().then(offered => (hasPackages.value = offered), console.error)

  return computed(() => {
    const { isHistoryOrderInvoice, isOpenShopVoice } = root.vuex_config.settings ?? {}
    return [
      fuel(isHistoryOrderInvoice ? [first, history] : [first]),
      ...(hasPackages.value ? [packages] : []),
      ...(isOpenShopVoice ? [goodsKind] : []),
    ]
  })
}
