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
  /** If the line is a gift that comes with other goods: the name of the gift. */
  gift?: string
  /** How many pieces the shop has sent, and how many it needn't send any more, since they were refunded. */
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
  /** Missing if a rider brings the parcel. */
  courier?: string
  number: string
  time: string
  pieces: [line: SoldLine, number: number][]
}

export const [CANCELLED, TO_PAY, TO_SHIP, SHIPPED, PARTLY_SHIPPED, COMPLETED, CLOSED] = [
  0, 10, 20, 30, 31, 40, 50,
] as const

/** The part of an order that one shop sells. After the payment, the app shows it as an order of its own. */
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
  /** How many yuan the shop has taken off the price of the unpaid order. If negative, it has raised the price. */
  lowered: number
  note?: Note
  address?: Sent<MallAddress>
  delivery: Shop['delivery']
  /** How far the shop is with its part after the payment. */
  stage: typeof TO_SHIP | typeof SHIPPED | typeof PARTLY_SHIPPED | typeof COMPLETED | typeof CLOSED
  /** For goods that the member picks up: 1 being made ready, 2 ready. */
  stock?: 1 | 2
  rider?: keyof typeof riders
  parcels: Parcel[]
  /** The stages that the part has reached, and when; the newest first. */
  log: { state: number; time: string }[]
  evaluated?: boolean
  deleted?: boolean
}

export const riders = { 10: '骑手已接单', 20: '骑手已取货', 30: '骑手配送中', 40: '骑手已送达', 50: '骑手取消配送' }

export interface MallSale {
  /** The number of the whole order. The shops' parts have numbers of their own. */
  parentSn: string
  parts: Part[]
  /** 1 for an ordinary order, else the type of its offer, such as `PRESALE`. */
  type: number
  reserve: Sent<ReserveField>[]
  placeOrderSn?: string
  /** The coupons that were used for the order. The member gets them back if the order isn't paid. */
  coupons: Held[]
  /** How much each purse pays in a combined payment. The money is taken only once WeChat has paid the rest. */
  split?: { cards: number; wallet: number; balance: number }
  /**
   * For a price in two parts, per piece: the member first pays `first`, which covers `worth` of the price, and later
   * `second`. `paid`: the number of the first payment, once it is made. `opens`: from when on `second` can be paid.
   */
  deposit?: { first: number; worth: number; second: number; paid?: string; opens?: string }
  /** The mall knows that the order is paid. It notices a payment in WeChat only when the app asks it to look. */
  isKnown?: boolean
  /** Why the order was cancelled. */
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

/** Services and codes always show as picked up, however the shop delivers its goods. */
export const deliveryOf = ({ lines, delivery }: Part) => (isVirtual(lines) ? PICK_UP : delivery)

const DAYS_TO_RECEIVE = 10

/** When an order that was sent is completed, if the member doesn't confirm that it has arrived. */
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

/** Brings an order up to date when the app asks for it. Parts that were sent long ago are completed. */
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

/** Finds an order by its own number, or by the number of a shop's part. */
export const orderWithSn = finder(({ parentSn, parts }) => [parentSn, ...parts.map(({ orderSn }) => orderSn)])

/** Finds an order by the number of its payment, or of its deposit's payment. */
export const orderToPay = finder(({ deposit }, orderno) => [orderno, deposit?.paid])

/** What the app shows as one order: the part of one shop or, before the payment, all parts together. */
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
