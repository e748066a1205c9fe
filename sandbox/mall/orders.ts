import dayjs from 'dayjs'
import type { MallAddress, ReserveField, Sent } from '@/types'
import { roundMoney } from '@/utils/money'
import { picture, Refusal } from '../kit'
import type { Member } from '../members'
import { lookAfter, type Order, orders } from '../orders'
import { timeText } from '../times'
import type { Held } from './coupons'
import type { Wanted } from './prices'
import { PICK_UP, type Shop } from './shops'

export interface SoldLine extends Wanted {
  id: number
  /** The name of what goes along with something else. */
  gift?: string
  /** How many of them the shop has sent, and how many it doesn't send any more. */
  sent: number
  dropped?: number
}

export const imageOf = ({ gift, product }: SoldLine) => (gift ? picture('goods', gift) : product.pictures[0])

/** What the member tells a shop along with an order. */
export interface Note {
  remark?: string
  invoice?: { title: string; content: string }
}

export interface Parcel {
  id: number
  /** Without one the shop brings it itself. */
  courier?: string
  number: string
  time: string
  pieces: [line: SoldLine, number: number][]
}

export const [CANCELLED, TO_PAY, TO_SHIP, SHIPPED, PARTLY_SHIPPED, COMPLETED, CLOSED] = [
  0, 10, 20, 30, 31, 40, 50,
] as const

/** What a shop has in an order. Once it is paid, it is an order of its own. */
export interface Part {
  orderSn: string
  shop: Shop
  lines: SoldLine[]
  goodsAmount: number
  promotion: number
  shopCoupon: number
  mallCoupon: number
  pointsOff: number
  freight: number
  freightCoupon: number
  /** What the shop has taken off later, or put on. */
  lowered: number
  note?: Note
  address?: Sent<MallAddress>
  delivery: Shop['delivery']
  /** How far it is once it is paid. */
  stage: typeof TO_SHIP | typeof SHIPPED | typeof PARTLY_SHIPPED | typeof COMPLETED | typeof CLOSED
  /** Of what is picked up: 1 while it is made ready, 2 when it is. */
  stock?: 1 | 2
  rider?: keyof typeof riders
  parcels: Parcel[]
  /** What has happened since the payment, by the stage that it led to. */
  log: { state: number; time: string }[]
  evaluated?: boolean
  deleted?: boolean
}

export const riders = { 10: '骑手已接单', 20: '骑手已取货', 30: '骑手配送中', 40: '骑手已送达', 50: '骑手取消配送' }

export interface MallSale {
  /** Holds the orders of the shops; the whole is known by it as well. */
  parentSn: string
  parts: Part[]
  /** 1 for an ordinary one, or the offer under which it was sold. */
  type: number
  reserve: Sent<ReserveField>[]
  placeOrderSn?: string
  /** What was taken for it, and comes back when it isn't paid. */
  coupons: Held[]
  /** How a combined payment is split. Nothing of it is taken before the rest has come. */
  split?: { cards: number; wallet: number; balance: number }
  /** A first part of the price. `paid` is the number of its payment; only then there is a balance to pay. */
  deposit?: { first: number; worth: number; second: number; paid?: string; opens?: string }
  /** The mall has heard of the payment, which it doesn't by itself. */
  isKnown?: boolean
  /** Why it has ended without a payment. */
  ended?: string
}

declare module '../orders' {
  interface Sold {
    mall: MallSale
  }
}

export type MallOrder = Order<'mall'>

export const isMall = (order: Order): order is MallOrder => order.kind === 'mall'
export const linesOf = ({ details }: MallOrder) => details.parts.flatMap(({ lines }) => lines)
export const isVirtual = (lines: SoldLine[]) => lines.every(({ goods }) => goods.virtual)

/** What the goods cost after coupons and points. */
export const goodsAmountOf = ({ goodsAmount, promotion, shopCoupon, mallCoupon, pointsOff }: Part) =>
  roundMoney(goodsAmount - promotion - shopCoupon - mallCoupon - pointsOff)

export const amountOf = (part: Part) =>
  roundMoney(goodsAmountOf(part) + part.freight - part.freightCoupon - part.lowered)

export const stateOf = ({ state, details }: MallOrder, { stage }: Part) =>
  state === 'closed' || state === 'refunded' ? CANCELLED : details.isKnown ? stage : TO_PAY

/** Services are shown where one gets them. */
export const deliveryOf = ({ lines, delivery }: Part) => (isVirtual(lines) ? PICK_UP : delivery)

const DAYS_TO_RECEIVE = 10

/** When goods that were sent count as received. */
export const receivedAt = ({ log }: Part) => {
  const sent = log.find(({ state }) => state === SHIPPED)
  return sent && timeText(dayjs(sent.time).add(DAYS_TO_RECEIVE, 'day'))
}

export function complete(part: Part, time = timeText()) {
  part.stage = COMPLETED
  if (part.rider) part.rider = 40
  delete part.stock
  part.log.unshift({ state: COMPLETED, time })
}

/** Lets happen to an order what time brings. */
export function keepUp(order: MallOrder) {
  lookAfter(order)
  for (const part of order.details.parts) {
    const time = receivedAt(part)
    if (part.stage === SHIPPED && time && dayjs().isAfter(time)) complete(part, time)
  }
}

const NOT_FOUND = 267

const finder = (numbers: (details: MallSale, orderno: string) => unknown[]) => (owner: Member, sn: unknown) => {
  const isNamed = ({ details, orderno }: MallOrder) => numbers(details, orderno).includes(String(sn))
  const found = orders.filter(isMall).find(order => order.owner === owner && isNamed(order))
  if (!found) throw new Refusal('订单不存在', NOT_FOUND)
  keepUp(found)
  return found
}

/** An order by its number, or that of one of its shops. */
export const orderWithSn = finder(({ parentSn, parts }) => [parentSn, ...parts.map(({ orderSn }) => orderSn)])

/** An order by the number of a payment for it. */
export const orderToPay = finder(({ deposit }, orderno) => [orderno, deposit?.paid])

/** An order of one shop, or several that are still one. */
export interface Entry {
  order: MallOrder
  parts: Part[]
}

export function entryWithSn(owner: Member, sn: unknown): Entry {
  const order = orderWithSn(owner, sn)
  const { parts, isKnown } = order.details
  const part = parts.find(({ orderSn }) => orderSn === String(sn))
  if ((part ? [part] : parts).every(({ deleted }) => deleted)) throw new Refusal('订单不存在', NOT_FOUND)
  return { order, parts: part && isKnown ? [part] : parts }
}
