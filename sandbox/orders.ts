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
 * What is sold, and what its orders have besides the fields that all orders share. The mall and the points shop add
 * theirs where they describe them.
 */
export interface Sold {
  membership: { ruleId: number | string }
  recharge: object
  food: {
    /** The summary and the form, as the app has sent them. */
    request: Record<string, any> // eslint-disable-line @typescript-eslint/no-explicit-any
    store: Store
    deliveryCode: string
    numberCode: string
    /** How far the store is with it, as its record says: 1 when it isn't told. */
    stage?: 1 | 2 | 3 | 4 | 7
    finishTime?: string
    /** The same for each store, when there are several. */
    parts?: Sold['food'][]
    /** What an order from elsewhere has in other ways. */
    odd?: Sent<FoodOrderRecord>
  }
  /** `card` is what is on sale under that number; each one costs `points` besides its price. */
  voucher: { count: number; picture?: string; failed?: boolean; card?: number; points?: number }
  /** Fuel from a station, or a charge there. */
  energy: {
    station: Station
    oil: string
    quantity: number
    price: number
    gun: number
    discount: number
    /** What was paid out of gifts. */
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
  /** Of an account of the stored-value card, with what an activity or a coupon adds. */
  topUp: { account: number; withGifts: boolean; coupon?: number }
  /** A place in a recharge team: what comes first, or the rest of it. */
  team: { team: number; isRest: boolean }
}
type Kind = keyof Sold

export interface Order<Of extends Kind = Kind> {
  kind: Of
  orderno: string
  owner: Member
  title: string
  amount: number
  /** What is left for the channel's app, where purses pay the rest. */
  rest?: number
  /** How far the payment is. What comes after it, such as a delivery, is among the details. */
  state: 'unpaid' | 'paying' | 'paid' | 'refunded' | 'closed'
  /** How often one still asks in vain for an order that is being paid; without it, always. */
  questions?: number
  payName?: string
  createTime: string
  /** When it ends without a payment, where that isn't the same for all of its kind. */
  payUntil?: string
  payTime?: string
  /** It has brought what it was for, whatever became of it later. */
  hasCounted?: boolean
  updateTime: string
  details: Sold[Of]
}

/** How many minutes there are to pay; without a limit an order waits. */
const minutesToPay: { [Of in Kind]?: number } = { membership: 15, recharge: 15, goods: 30 }
const isLate = ({ kind, createTime, payUntil }: Order) =>
  payUntil ? dayjs().isAfter(payUntil) : dayjs().diff(createTime, 'minute') >= (minutesToPay[kind] ?? Infinity)

/** The one book of all that members have ordered, the newest first. */
export const orders = state<Order[]>(() => [])

/** What else changes when an order is paid. */
export const whenPaid: { [Of in Kind]?: (order: Order<Of>) => void } = {}

/** Those who want to know of every payment, after what it has bought has come. */
export const afterPayments: ((order: Order) => void)[] = []

/** What else changes when an order ends without having been paid. */
export const whenClosed: { [Of in Kind]?: (order: Order<Of>) => void } = {}

/** Refuses a refund that comes too late. */
export const beforeRefund: { [Of in Kind]?: (order: Order<Of>) => void } = {}

/** Pages of the app's own mini program that make the order themselves, from the query that the app gives them. */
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
    // What is paid for an order that has ended goes back.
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

/** Pays an order at once from what the member has. */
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

/** Lets happen to an order what time brings. */
export function lookAfter(order: Order) {
  closeIfLate(order)
  if (order.questions !== undefined && order.questions-- < 1) outcomes.paid(order)
}

/** A member's orders of a kind. What is paid later arrives, too, when only its list is looked at. */
export function ownOrders<Of extends Order>(owner: Member, isOf: (order: Order) => order is Of): Of[] {
  const own = orders.filter(isOf).filter(order => order.owner === owner)
  own.forEach(lookAfter)
  return own
}

/** Whether it is among what the member has bought, which a refund doesn't change. */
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

/** Where each channel finds the order: by an address, or by the number of a transaction. */
const references: Record<string, (orderno: string) => string> = {
  支付宝: orderno => `alipays://platformapi/startapp?orderno=${orderno}`,
  云闪付: orderno => `UP${orderno}`,
}

/** What a mini program pays with. */
export const wechat = ({ orderno }: Order) => ({
  timeStamp: String(Date.now()),
  nonceStr: randomInt(1e12).toString(36),
  package_str: `prepay_id=${orderno}`,
  signType: 'RSA',
  paySign: randomInt(1e12).toString(36),
})

/** Refuses what comes too late for an order. */
export function mustBeOpen({ state }: Order) {
  if (state === 'refunded' || state === 'closed') throw new Refusal('订单已关闭，请重新下单')
}

/** The answer to a pay request. */
export function payRequest(order: Order, payName: string) {
  mustBeOpen(order)
  if (order.state !== 'paid') order.payName = payName
  // A coupon has paid for all of it.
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
  // The channel's app may still be open when an order is settled: money that comes then counts, nothing else does.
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
