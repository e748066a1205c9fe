/*
 * Covers invoices from the choice of orders to the finished document. Paid orders without an
 * invoice are offered by kind; apply turns the chosen ones into an invoice, which is later listed,
 * reversed or retried by its state. What the app sees is worked out afresh from the invoice's
 * orders and state on every request, including the receipts per station and their documents under
 * /invoices/. The seed at the end creates invoices in several states for the demo member.
 */
import dayjs from 'dayjs'
import {
  applyInvoiceApi,
  couponBagInvoice,
  findOrderInfo,
  getBagInvoice,
  getCouponCardBagPage,
  getHistoryInvoicable,
  getStationInvoiceConfig,
  getUserInvoicableOrderPage,
  getUserInvoiceDetails,
  getUserRecord,
  handleReopen,
  invoiceOrderShop,
  retryNN,
  userInvoiceing,
} from '@/api/appApi'
import { getInvoiceOrderShop } from '@/api/shopApi'
import type { InvoicableOrder, InvoiceReceipt, InvoiceRecord, Sent } from '@/types'
import { roundMoney } from '@/utils/money'
import { action, appPage, link } from '../control'
import { addInvoice, type Invoice, invoiceOf, invoices } from '../invoices'
import { answer, atStart, type Call, folder, on, page, Refusal, state } from '../kit'
import { member, memberOf } from '../members'
import { type Order, orders, type Sold } from '../orders'
import { timeText } from '../times'
import { systemConfig } from './configuration'
import './pastOrders'

type Kind = keyof Sold

/** Orders older than this are listed apart, as history. */
const DAYS = 180
/**
 * Only full days count and the limit itself is still recent: an order of 180 days is not history,
 * one of 181 days is.
 */
const isHistory = ({ createTime }: Order) => dayjs().diff(createTime, 'day') > DAYS

/**
 * A type guard made for one kind, so that after the filter the details of an order have the type
 * of that kind.
 */
const isOf =
  <Of extends Kind>(kind: Of) =>
  (order: Order): order is Order<Of> =>
    order.kind === kind

const paidOrders = (call: Call) => {
  const owner = member(call)
  return orders.filter(order => order.owner === owner && order.state === 'paid')
}
/**
 * Orders that cost nothing are left out, and so is an order that has an invoice, whatever that
 * invoice's state.
 */
const invoicable = <Of extends Kind>(call: Call, kind: Of) =>
  paidOrders(call)
    .filter(isOf(kind))
    .filter(order => order.amount > 0 && !invoiceOf(order))

/**
 * Balance that was a gift can't be invoiced. An order paid with 200 after a discount of 10, 50 of
 * it from gift balance, gives countprice 210 and canInvoiceMoney 150.
 */
function amounts({ amount, details }: Order) {
  // Discount and gift are read just from details that name a station; for other orders both are 0,
  // so the full amount can be invoiced.
  const { discount = 0, gift = 0 } = 'station' in details ? details : {}
  return {
    countprice: roundMoney(amount + discount),
    discount,
    paymoney: amount,
    useGiveBalance: gift,
    canInvoiceMoney: roundMoney(amount - gift),
  }
}

const common = ({ orderno, createTime, payTime }: Order) => ({ id: orderno, orderno, createTime, paytime: payTime })

function byMonth<Of extends Kind>(found: Order<Of>[], record: (order: Order<Of>) => Sent<InvoicableOrder>) {
  const months: Record<string, Sent<InvoicableOrder>[]> = {}
  // The key is the first day of the month: an order of 2026-01-12 goes under 2026-01-01. Months
  // come in the order in which their first order is met, with no sorting here.
  for (const order of found) (months[`${order.createTime.slice(0, 7)}-01`] ??= []).push(record(order))
  return months
}

on(getUserInvoicableOrderPage, call => {
  const { isHistory: asked, orderno } = call.data
  // A missing flag asks for recent orders. The age filter also holds when an order number is
  // given, so an old order is found by number only with the flag set.
  const found = invoicable(call, 'energy')
    .filter(order => isHistory(order) === !!asked)
    .filter(order => !orderno || order.orderno === orderno)
  const months = byMonth(found, order => {
    const { oil, quantity } = order.details
    return { ...common(order), ...amounts(order), oil, number: quantity, station: order.title }
  })
  // The app gets a list of key and value here, whereas the request for coupon packages gets the
  // months as a plain object.
  return Object.entries(months).map(([key, value]) => ({ key, value }))
})

on(getCouponCardBagPage, call =>
  byMonth(invoicable(call, 'couponPackage'), order => ({ ...common(order), name: order.title, money: order.amount })),
)

on(getInvoiceOrderShop, call => {
  // The times are compared as text, which works while all have the same format. An end of just
  // 2026-01-31 would leave out an order made during that day, since the longer text sorts after
  // it.
  const { start, end } = call.data
  return invoicable(call, 'goods')
    .filter(({ createTime }) => start <= createTime && createTime <= end)
    .map(({ orderno, title, amount, details }) => ({
      orderno,
      shopName: title,
      number: details.count,
      money: roundMoney(amount),
    }))
})

const offer = state(() => ({ packages: false }))

on(getStationInvoiceConfig, () => (offer.packages ? 1 : 0))

action('Invoices', 'offerAllInvoices', 'Offer every kind of invoice and of title', () => {
  offer.packages = true
  // The settings are changed in place, so whoever reads the shared configuration sees them from
  // then on.
  Object.assign(systemConfig.config.settings, {
    isHistoryBilled: true,
    isHistoryOrderInvoice: true,
    isOpenShopVoice: true,
    isSpecialTicket: true,
    singleInvoiceTitle: true,
  })
})

action('Invoices', 'invoiceOneOrder', 'Ask for the invoice of one order, as its page will', ({ kind = 'energy' }) => {
  const order = orders.find(order => order.kind === kind && order.state === 'paid' && !invoiceOf(order))
  if (!order) throw new Refusal('Every order has its invoice.')
  return appPage('pagesInvoice/index', { orderno: order.orderno, isShop: kind === 'goods' ? true : undefined })
})

link('Invoices', 'The orders to invoice, in a page of their own', appPage('pagesInvoice/make'))

function apply(call: Call, ordernos: string[]): Invoice {
  // rateNo wins over number if both are sent, and falls back to it otherwise.
  const { style = 1, title, number = '', rateNo = number, email = '', ishistory } = call.data
  // Order numbers that aren't among the member's paid orders are passed over without an error, so
  // the invoice covers just those that match.
  return addInvoice({
    owner: member(call),
    style: Number(style),
    title,
    number: rateNo,
    email,
    orders: paidOrders(call).filter(({ orderno }) => ordernos.includes(orderno)),
    isHistory: !!ishistory,
  })
}

// The order numbers arrive as JSON text, unlike the ids of coupon packages below.
on(userInvoiceing, call => apply(call, JSON.parse(call.data.orderids)).id)
on(invoiceOrderShop, call => apply(call, JSON.parse(call.data.orderids)).id)

/** The code by which the app asks for the invoice of a coupon package. */
const codeOf = ({ id }: Invoice) => `${id}${id % 97}`

// The app gets a code instead of the id and sends it back to getBagInvoice. The code is the id
// followed by its remainder by 97: invoice 100 gives 1003.
on(couponBagInvoice, call => codeOf(apply(call, call.data.ids)))
on(applyInvoiceApi, call => {
  apply(call, [call.data.orderNo])
  return call.data.orderNo
})

// recordid is undefined for an unknown order as well as for one without an invoice.
on(findOrderInfo, ({ data: { orderno } }) => {
  const order = orders.find(order => order.orderno === orderno)
  return { recordid: order && invoiceOf(order)?.id }
})

const REASON = '购买方税号与名称不一致，请核对后重新开票'

/** Each station issues an invoice of its own. */
function receiptsOf({ id, orders, state, style }: Invoice, origin: string): Sent<InvoiceReceipt>[] {
  // Orders are grouped by title, which is the station's name. A Set keeps the order of first
  // appearance, so a station has the same index each time and its receipt id and document address
  // stay valid.
  const stations = [...new Set(orders.map(({ title }) => title))]
  // While a reversal is pending the documents can still be opened; they go once the state is
  // 'reversed'.
  const [isIssued, isRefused] = [['issued', 'reversing'].includes(state), state === 'refused']
  return stations.map((stationName, index) => {
    const covered = orders.filter(({ title }) => title === stationName)
    const [first] = covered
    // The second station of invoice 12 gets document 12-1 and receipt id 121. The folder and
    // retryNN take these apart again, which for the id holds for up to ten stations per invoice.
    const document = `${origin}/invoices/${id}-${index}`
    return {
      id: id * 10 + index,
      stationName,
      stationPics: first && 'station' in first.details ? first.details.station.record.pics : undefined,
      money: roundMoney(covered.reduce((sum, order) => sum + amounts(order).canInvoiceMoney, 0)),
      fpurl: isIssued ? `${document}.html` : undefined,
      xml: isIssued && style === 2 ? `${document}.xml` : undefined,
      errors: isRefused ? REASON : undefined,
      status: isRefused ? 2 : 1,
      orderList: covered.map(order => ({ orderno: order.orderno, ...amounts(order) })),
    }
  })
}

const ordinary = { waiting: 0, refused: 3, issued: 2, reversing: 2, reversed: 2 }
/**
 * Style 2 differs in the numbers for waiting and refused alone. They must follow the spread to
 * replace the ordinary ones.
 */
const special = { ...ordinary, waiting: 4, refused: 5 }

function record(invoice: Invoice, origin: string): Sent<InvoiceRecord> {
  const { id, style, title, number, email, time, state } = invoice
  // The total and the order list are both drawn from the receipts, so they can't disagree with
  // them.
  const receipts = receiptsOf(invoice, origin)
  return {
    id,
    style,
    status: (style === 1 ? ordinary : special)[state],
    conditions: { waiting: 0, refused: 0, issued: 0, reversing: -1, reversed: 2 }[state],
    actives: ['waiting', 'reversing'].includes(state) ? 1 : 0,
    invoicerush: state === 'issued' ? 1 : 0,
    invoicetype: number ? 1 : 0,
    invoicetitle: title,
    invoicenumber: number,
    email,
    time,
    money: roundMoney(receipts.reduce((sum, receipt) => sum + Number(receipt.money), 0)),
    receipts,
    orders: receipts.flatMap(({ orderList = [] }) => orderList),
  }
}

const list = (call: Call, isHistory: boolean) => {
  const owner = member(call)
  const found = invoices.filter(invoice => invoice.owner === owner && invoice.isHistory === isHistory)
  return page(
    found.map(invoice => record(invoice, call.origin)),
    call.data,
  )
}

on(getUserRecord, call => list(call, false))
on(getHistoryInvoicable, call => list(call, true))

/**
 * Finds an invoice of the calling member by id, or by whatever nameOf makes of it. Both sides are
 * compared as text, so a number and its digits match.
 */
function invoice(call: Call, asked: unknown, nameOf = ({ id }: Invoice): string | number => id): Invoice {
  const owner = member(call)
  const found = invoices.find(invoice => invoice.owner === owner && String(nameOf(invoice)) === String(asked))
  if (!found) throw new Refusal('开票记录不存在')
  return found
}

on(getUserInvoiceDetails, call => record(invoice(call, call.data.recordid), call.origin))
// With codeOf the search works out the code of each of the member's invoices, so the code is never
// stored.
on(getBagInvoice, call => record(invoice(call, call.data.invoiceCode, codeOf), call.origin))

on(handleReopen, call => {
  const found = invoice(call, call.data.recordid)
  // Only an issued invoice can be reversed. The state then becomes 'reversing', so a second
  // request is refused.
  if (found.state !== 'issued') throw new Refusal('发票状态已变化，请刷新后再试')
  found.state = 'reversing'
  return answer({ msg: '冲红申请已提交' })
})

on(retryNN, call => {
  // Drops the station's digit from the receipt id: 121 leads to invoice 12. The retry thus acts on
  // the whole invoice, with all its stations.
  const found = invoice(call, Math.floor(Number(call.data.receiptId) / 10))
  // Other states are left as they are, so a repeated retry changes nothing.
  if (found.state === 'refused') found.state = 'issued'
  return answer({ msg: '重新开票成功' })
})

folder('/invoices/', name => {
  // parseInt stops at the hyphen, so "12-1.html" gives invoice 12.
  const found = invoices.find(({ id }) => id === Number.parseInt(name))
  // The digits after the hyphen pick the receipt. Without them the index is NaN, no receipt is
  // found and the folder returns undefined. The origin can be empty, as the receipt's links aren't
  // used here.
  const receipt = found && receiptsOf(found, '')[Number(name.match(/-(\d+)/)?.[1])]
  if (!receipt) return undefined
  const { title, number, time, style } = found
  const facts = { 购买方: title, 税号: number || '-', 销售方: receipt.stationName, 开票日期: time.slice(0, 10) }
  if (name.endsWith('.xml')) {
    const fields = Object.entries({ ...facts, 金额: receipt.money }).map(([name, text]) => `<${name}>${text}</${name}>`)
    return { type: 'text/xml; charset=utf-8', body: `<发票>${fields.join('')}</发票>` }
  }
  return {
    type: 'text/html; charset=utf-8',
    body: `<!doctype html>
<html lang="zh">
<meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>电子发票</title>
<style>
  body { max-width: 640px; margin: 24px auto; padding: 0 16px; color: #7a3b12; font: 16px/2 system-ui, sans-serif }
  h1 { font-size: 22px; text-align: center } dl { display: grid; grid-template-columns: auto 1fr; gap: 0 24px; padding: 16px; border: 1px solid }
  dd { margin: 0; color: #222 }
</style>
<h1>电子发票（${style === 1 ? '普通发票' : '增值税专用发票'}）</h1>
<dl>${Object.entries({ ...facts, 价税合计: `￥${receipt.money}` })
      .map(([name, text]) => `<dt>${name}</dt><dd>${text}</dd>`)
      .join('')}</dl>`,
  }
})

/** The oldest stops have their invoices already. */
atStart(() => {
  const owner = memberOf('13800000001')!
  const states: Invoice['state'][] = ['issued', 'issued', 'refused', 'issued', 'reversed', 'issued']
  // filter makes a new array, so reverse doesn't disturb the shared list of orders.
  const stops = orders.filter(isOf('energy')).reverse()
  for (let index = 0; index < 14; index++) {
    // Each round has two stops to itself but takes both only when index divides by 3: round 0
    // covers stops 0 and 1, round 1 just stop 2, which leaves stop 3 to be invoiced. Round 13
    // needs stop 26, so there must be at least 27 stops, or covered[0] is missing.
    const covered = stops.slice(index * 2, index * 2 + (index % 3 ? 1 : 2))
    addInvoice({
      owner,
      style: index === 9 ? 2 : 1,
      title: index % 4 ? '新疆远途物流运输有限公司乌鲁木齐经济技术开发区分公司' : '林晓路',
      number: index % 4 ? '91650100MA78A2B36X' : '',
      email: 'linxiaolu@example.com',
      orders: covered,
      time: timeText(dayjs(covered[0]!.createTime).add(2, 'day')),
      state: states[index % states.length],
      isHistory: index < 3,
    })
  }
})
