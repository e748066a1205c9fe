import { action } from './control'
import { Refusal, state } from './kit'
import type { Member } from './members'
import type { Order } from './orders'
import { refunds } from './purse'
import { timeText } from './times'

export interface Invoice {
  id: number
  owner: Member
  /** 1 an ordinary invoice, 2 an invoice for the value-added tax, which has to be approved first. */
  style: number
  title: string
  number: string
  email: string
  orders: Order[]
  time: string
  state: 'waiting' | 'issued' | 'refused' | 'reversing' | 'reversed'
  isHistory: boolean
}

/** All invoices that members have applied for, the newest first. */
export const invoices = state<Invoice[]>(() => [])

/** The invoice for an order, unless it was reversed. */
export const invoiceOf = (order: Order) =>
  invoices.find(({ orders, state }) => orders.includes(order) && state !== 'reversed')

type Application = Omit<Invoice, 'id' | 'time' | 'state'> & Partial<Pick<Invoice, 'time' | 'state'>>

export function addInvoice({ time, state = 'waiting', ...given }: Application): Invoice {
  if (!given.orders.length || given.orders.some(invoiceOf)) throw new Refusal('订单已开票或不存在，请刷新后再试')
  const now = timeText()
  const added = { ...given, id: 5001 + invoices.length, time: time ?? now, state }
  invoices.unshift(added)
  return added
}

/** Reverses an invoice and, unless `orders` is empty, replaces it with a new one for these orders. */
function rewrite(invoice: Invoice, state: Invoice['state'], orders = invoice.orders) {
  invoice.state = 'reversed'
  if (orders.length) addInvoice({ ...invoice, time: undefined, state, orders })
}

refunds.push(({ orderno }) => {
  const isRefunded = (order: Order) => order.orderno === orderno
  const invoice = invoices.find(({ orders, state }) => state !== 'reversed' && orders.some(isRefunded))
  const left = invoice?.orders.filter(order => !isRefunded(order))
  if (invoice) rewrite(invoice, invoice.state, left)
})

action('Invoices', 'issueInvoices', 'Issue the waiting ones', () => {
  for (const invoice of [...invoices]) {
    if (invoice.state === 'waiting') invoice.state = 'issued'
    else if (invoice.state === 'reversing') rewrite(invoice, 'issued')
  }
})

action('Invoices', 'refuseInvoices', 'Refuse the waiting ones', () => {
  for (const invoice of invoices) if (invoice.state === 'waiting') invoice.state = 'refused'
})
