import { randomInt } from 'node:crypto'
import dayjs from 'dayjs'
import type { FoodOrderRecord, Sent } from '@/types'
import { action } from './control'
import { answer, type Call, Refusal, state } from './kit'
import type { card } from './memberCard'
import { member, type Member } from './members'
import type { Station } from './network/energyStations'
import type { Store } from './network/stores'
import { newNumber } from './numbers'
import { refund } from './purse'
import { timeText } from './times'

/**
 * The kinds of orders, each with the `details` that only its orders have. `mall/orders.ts` and `pointsSales.ts` add
 * those of the mall and the points shop.
 */
export interface Sold {
  membership: { ruleId: number | string }
  recharge: object
  food: {
    /** What the app has sent to place the order, with its later changes. */
    request: Record<string, any> // eslint-disable-line @typescript-eslint/no-explicit-any
    store: Store
    deliveryCode: string
    numberCode: string
    /** How far a paid order is: 1 (also if missing) paid, 2 ready, 3 handed over, 4 being refunded, 7 paid in part. */
    stage?: 1 | 2 | 3 | 4 | 7
    finishTime?: string
    /** If several stores share the order: the details of each store's part. */
    parts?: Sold['food'][]
    /** Fields that differ in the order's record, for example because another system has sent it. */
    odd?: Sent<FoodOrderRecord>
  }
  /** `card`: the id of the kind of gift card. `points`: what the order costs in points, besides its `amount`. */
  voucher: { count: number; picture?: string; failed?: boolean; card?: number; points?: number }
  /** Fuel from a station, or a charge there. */
  energy: {
    station: Station
    oil: string
    quantity: number
    price: number
    gun: number
    discount: number
    /** How much of the amount was paid with gift money on the member's card. */
    gift: number
  }
  couponPackage: {
    bag?: number
    number?: number
    money?: number
    integral?: number
    free?: boolean
  }
  superMember: { offer: number; number: number; invoiced?: boolean }
  /**
   * A recharge of an account of the member's card. `withGifts`: it brings the gifts for its amount. `coupon`: the id of
   * a coupon that adds money.
   */
  topUp: { account: number; withGifts: boolean; coupon?: number }
  /** A payment for a place in a recharge team: the first one or, with `isRest`, the rest. */
  team: { team: number; isRest: boolean }
}
type Kind = keyof Sold

export interface Order<Of extends Kind = Kind> {
  kind: Of
  orderno: string
  owner: Member
  title: string
  amount: number
  /** What is left to pay in WeChat, if the member's purses pay a part of the amount. */
  rest?: number
  /** How far the payment is. What follows the payment, such as a delivery, is in `details`. */
  state: 'unpaid' | 'paying' | 'paid' | 'refunded' | 'closed'
  /**
   * While the order is being paid: how many more times the app finds it unpaid before the payment arrives. Without a
   * number, the payment doesn't arrive by itself.
   */
  questions?: number
  payName?: string
  createTime: string
  /** When the order is closed if it isn't paid. Without it, `minutesToPay` decides. */
  payUntil?: string
  payTime?: string
  /** The order was paid, and the member got what it was for. This stays true after a refund. */
  hasCounted?: boolean
  updateTime: string
  details: Sold[Of]
}

/** After how many minutes an unpaid order without a `payUntil` is closed. Orders of other kinds stay open. */
const minutesToPay: { [Of in Kind]?: number } = { membership: 15, recharge: 15, goods: 30 }
const isLate = ({ kind, createTime, payUntil }: Order) =>
  payUntil ? dayjs().isAfter(payUntil) : dayjs().diff(createTime, 'minute') >= (minutesToPay[kind] ?? Infinity)

/** The one book of all that members have ordered, the newest first. */
export const orders = state<Order[]>(() => [])

/** What else changes when an order is paid. */
export const whenPaid: { [Of in Kind]?: (order: Order<Of>) => void } = {}

/** Run after each payment for an order of any kind, once the member has got what was bought. */
export const afterPayments: ((order: Order) => void)[] = []

/** What else changes when an order ends without having been paid. */
export const whenClosed: { [Of in Kind]?: (order: Order<Of>) => void } = {}

/** Throws a `Refusal` if an order can no longer be refunded. */
export const beforeRefund: { [Of in Kind]?: (order: Order<Of>) => void } = {}

/**
 * Some pages of the operator's mini program place an order themselves, from the query with which the app opens them.
 * These functions do so, by the path of the page.
 */
export const orderMakers: Record<string, (query: Call['data']) => Order | undefined> = {}

/** Puts an order into its place in the book: a new one, or with its `createTime` one of an earlier day. */
export function addOrder<Of extends Kind>(
  order: Pick<Order<Of>, 'kind' | 'owner' | 'title' | 'amount' | 'details'> & Partial<Order<Of>>,
): Order<Of> {
  const createTime = order.createTime ?? timeText()
  const orderno = newNumber('', order.createTime)
  const added: Order<Of> = { orderno, state: 'unpaid', updateTime: createTime, ...order, createTime }
  const older = orders.findIndex(other => other.createTime <= createTime)
  orders.splice(older < 0 ? orders.length : older, 0, added)
  return added
}

/** The number that a meal is called by; no two that wait have the same one. */
export const callNumber = () => `A${100 + (orders.filter(({ kind }) => kind === 'food').length % 900)}`

function change(order: Order, state: Order['state'], more: Partial<Order> = {}) {
  const isNew = order.state !== state
  Object.assign(order, { state, questions: undefined, updateTime: timeText(), ...more })
  if (isNew && state === 'closed') whenClosed[order.kind]?.(order as never)
}

function closeIfLate(order: Order) {
  if (order.state === 'unpaid' && isLate(order)) change(order, 'closed')
}

/** What may come of a payment. */
export const outcomes = {
  paid(order: Order) {
    if (order.state === 'paid') return
    closeIfLate(order)
    // Money that arrives after the order was closed is refunded.
    if (order.state === 'closed') outcomes.refunded(Object.assign(order, { payTime: timeText() }))
    if (order.state === 'refunded') return
    change(order, 'paid', { payTime: timeText() })
    try {
      whenPaid[order.kind]?.(order as never)
    } catch (refusal) {
      outcomes.refunded(order)
      throw refusal
    }
    order.hasCounted = true
    for (const tell of afterPayments) tell(order)
  },
  slow: (order: Order) => change(order, 'paying', { questions: 2 }),
  stuck: (order: Order) => change(order, 'paying'),
  unpaid: (order: Order) => change(order, 'unpaid'),
  refunded(order: Order) {
    beforeRefund[order.kind]?.(order as never)
    change(order, 'refunded')
    refund(order)
  },
}

/** Pays an order at once from one of the member's purses. */
export function payFrom(purse: Pick<typeof card, 'pay'>, order: Order, payName: string) {
  try {
    purse.pay(order.owner, order.amount, order)
  } catch (refusal) {
    change(order, 'closed')
    throw refusal
  }
  order.payName = payName
  outcomes.paid(order)
}

/**
 * Brings an order up to date when the app asks for it: closes it if the time to pay is over, and lets a slow payment
 * arrive.
 */
export function lookAfter(order: Order) {
  closeIfLate(order)
  if (order.questions !== undefined && order.questions-- < 1) outcomes.paid(order)
}

/** A member's orders of a kind, brought up to date. So slow payments arrive, too, if the app only asks for the list. */
export function ownOrders<Of extends Order>(owner: Member, isOf: (order: Order) => order is Of): Of[] {
  const own = orders.filter(isOf).filter(order => order.owner === owner)
  own.forEach(lookAfter)
  return own
}

/** Whether the order belongs in the list of what the member has bought. It stays there after a refund. */
export const isBought = ({ state, hasCounted }: Order) => state === 'paid' || !!hasCounted

/** The order that the member asks for. */
export function orderOf<Of extends Kind>(call: Call, kind: Of): Order<Of> {
  const owner = member(call)
  const found = orders.find(
    order => order.kind === kind && order.owner === owner && order.orderno === call.data.orderno,
  )
  if (!found) throw new Refusal('订单不存在')
  lookAfter(found)
  return found as Order<Of>
}

/** What each pay app needs to open an order: an address, or the number of a transaction. */
const references: Record<string, (orderno: string) => string> = {
  支付宝: orderno => `alipays://platformapi/startapp?orderno=${orderno}`,
  云闪付: orderno => `UP${orderno}`,
}

/** The data that WeChat needs to take the payment for an order. */
export const wechat = ({ orderno }: Order) => ({
  timeStamp: String(Date.now()),
  nonceStr: randomInt(1e12).toString(36),
  package_str: `prepay_id=${orderno}`,
  signType: 'RSA',
  paySign: randomInt(1e12).toString(36),
})

/** Refuses a request for an order that was closed or refunded. */
export function mustBeOpen({ state }: Order) {
  if (state === 'refunded' || state === 'closed') throw new Refusal('订单已关闭，请重新下单')
}

/** The answer to a pay request. */
export function payRequest(order: Order, payName: string) {
  mustBeOpen(order)
  if (order.state !== 'paid') order.payName = payName
  // Nothing is left to pay, for example because a coupon covers the whole price.
  if (!order.amount) outcomes.paid(order)
  if (order.state === 'paid') return answer({ status: '0000' })
  return answer({
    status: '1111',
    data: payName === '微信' ? wechat(order) : { nonceStr: references[payName]?.(order.orderno) },
  })
}

export function cancelOrder(order: Order) {
  if (order.state !== 'unpaid' && order.state !== 'paying') throw new Refusal('订单状态已变化，请刷新后再试')
  change(order, 'closed')
}

action('Orders', 'payOrder', 'The newest order gets paid elsewhere; a pay request is answered with "0000"', data => {
  const { orderno = orders[0]?.orderno, outcome = 'paid' } = data
  const order = orders.find(order => order.orderno === orderno)
  if (!order) throw new Refusal('There is no order.')
  const isOpen = order.state === 'unpaid' || order.state === 'paying'
  // The pay app may still be open when the order is already paid or closed. From then on, it can only report a payment
  // or a refund.
  const late: Record<string, keyof typeof outcomes> = { paid: 'paid', slow: 'paid', refunded: 'refunded' }
  const settled = isOpen ? (outcome as keyof typeof outcomes) : late[outcome]
  if (settled) outcomes[settled](order)
  return order.orderno
})

action('Orders', 'closeOrders', 'Unpaid orders run out of time', () => {
  for (const order of orders) if (order.state === 'unpaid') change(order, 'closed')
})

export const wallet = state(() => ({ installed: true }))

action('Orders', 'removeWallet', 'Take the UnionPay wallet off the phone, or put it back', () => {
  wallet.installed = !wallet.installed
  return wallet.installed ? 'The phone has the wallet.' : 'The phone has no wallet.'
})
