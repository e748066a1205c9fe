import { randomInt } from 'node:crypto'
import dayjs from 'dayjs'
import type { MallAddress, ReserveField, Sent } from '@/types'
import { roundMoney } from '@/utils/money'
import { creditOf, payFromCards } from '../giftCards'
import { innerWallet } from '../innerWallet'
import { Refusal } from '../kit'
import { card } from '../memberCard'
import type { Member } from '../members'
import { addOrder, lookAfter, type Order, orders, outcomes, whenClosed } from '../orders'
import { points } from '../points'
import { refund } from '../purse'
import { type Held, UNUSED, USED } from './coupons'
import { type Priced, shares, type Wanted } from './prices'
import type { Shop } from './shops'

export interface SoldLine extends Wanted {
  id: number
  gift?: string
}

/** What the member tells a shop along with an order. */
export interface Note {
  remark?: string
  invoice?: { title: string; content: string }
}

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
  note?: Note
  /** 20 to ship, 30 shipped, 31 shipped in part, 40 completed. */
  stage: 20 | 30 | 31 | 40
}

export interface MallSale {
  /** Holds the orders of the shops; the whole is known by it as well. */
  parentSn: string
  parts: Part[]
  /** 1 for an ordinary one, or the offer under which it was sold. */
  type: number
  address?: Sent<MallAddress>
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
}
export type MallOrder = Order<'mall'>

export const newNumber = (prefix: string) => prefix + dayjs().format('YYMMDDHHmmssSSS') + randomInt(100, 999)

export const amountOf = (part: Part) =>
  roundMoney(
    part.goodsAmount -
      part.promotion -
      part.shopCoupon -
      part.mallCoupon -
      part.pointsOff +
      part.freight -
      part.freightCoupon,
  )

const lineIds = () =>
  1 +
  Math.max(
    70_000,
    ...orders
      .filter(isMall)
      .flatMap(linesOf)
      .map(({ id }) => id),
  )

export const isMall = (order: Order): order is MallOrder => order.kind === 'mall'
export const linesOf = ({ details }: MallOrder) => details.parts.flatMap(({ lines }) => lines)

/** The shops' parts of what an order costs. */
function partsOf({ groups, mallOff, pointsOff, freightOff }: Priced, notes: Draft['notes']): Part[] {
  const sizes = groups.map(({ amount }) => amount)
  const [ofMall, ofPoints] = [shares(mallOff, sizes), shares(pointsOff, sizes)]
  const ofFreight = shares(
    freightOff,
    groups.map(({ freight }) => freight),
  )
  let id = lineIds()
  return groups.map(({ shop, lines, goodsAmount, promotion, couponOff, freight }, place) => ({
    orderSn: newNumber('S'),
    ...{ shop, goodsAmount, promotion, freight },
    lines: lines.flatMap(line => [
      { ...line, id: id++ },
      ...(line.goods.gifts ?? []).map(gift => ({ ...line, id: id++, gift, price: 0 })),
    ]),
    shopCoupon: couponOff,
    mallCoupon: ofMall[place]!,
    pointsOff: ofPoints[place]!,
    freightCoupon: ofFreight[place]!,
    note: notes.get(String(shop.id)),
    stage: 20,
  }))
}

/** Takes the coupons and points that an order was priced with. */
function take(order: MallOrder, bill: Priced) {
  const offers = [...bill.groups.flatMap(({ coupons }) => coupons), ...bill.ofMall, ...bill.ofFreight]
  order.details.coupons = offers.filter(({ checked }) => checked).map(({ held }) => held)
  for (const held of order.details.coupons) held.state = USED
  points.pay(order.owner, bill.points, order)
}

function giveBack(order: MallOrder) {
  for (const held of order.details.coupons) held.state = UNUSED
  order.details.coupons = []
  refund(order)
}

whenClosed.mall = order => {
  giveBack(order)
  for (const { product, number, gift } of linesOf(order)) if (!gift) product.stock += number
}

interface Draft extends Pick<MallSale, 'type' | 'address' | 'reserve' | 'placeOrderSn' | 'deposit'> {
  bill: Priced
  /** By the shop for which they are. */
  notes: Map<string, Note>
}

const titleOf = ([first, ...others]: Wanted[]) =>
  `${first!.goods.name}${others.length ? `等${others.length + 1}件` : ''}`

export function place(owner: Member, { bill, notes, ...draft }: Draft): MallOrder {
  if (points.balance(owner) < bill.points) throw new Refusal('积分不足', 255)
  const lines = bill.groups.flatMap(({ lines }) => lines)
  const order = addOrder({
    kind: 'mall',
    owner,
    title: titleOf(lines),
    amount: bill.total,
    details: { parentSn: newNumber('P'), parts: partsOf(bill, notes), coupons: [], ...draft },
  })
  take(order, bill)
  for (const { product, number } of lines) product.stock -= number
  if (!order.amount) payAtOnce(order)
  return order
}

/** Puts the balance of a deposit's order on sale, or what the member has chosen for it anew. */
export function placeBalance(order: MallOrder, { bill, notes }: Pick<Draft, 'bill' | 'notes'>) {
  giveBack(order)
  if (points.balance(order.owner) < bill.points) throw new Refusal('积分不足', 255)
  const { details } = order
  const { orderSn, lines } = details.parts[0]!
  details.parts = partsOf(bill, notes).map(part => ({ ...part, orderSn, lines }))
  order.amount = bill.total
  take(order, bill)
}

function payAtOnce(order: MallOrder) {
  outcomes.paid(order)
  learn(order)
}

/** Pays the whole from one purse. */
export const purses: Record<string, (order: MallOrder) => void> = {
  inner_wallet: order => innerWallet.pay(order.owner, order.amount, order),
  giftCard: order => payFromCards(order.owner, order.amount, order),
}

export function payFromPurse(order: MallOrder, method: string) {
  purses[method]!(order)
  order.details.split = undefined
  payAtOnce(order)
}

/** Leaves the whole payment to the channel's app. */
export function payAsWhole(order: MallOrder): boolean {
  order.details.split = undefined
  order.rest = undefined
  return false
}

/** Splits a payment among all that the member has, and tells whether that is enough; the rest is for the channel's app. */
export function splitPayment(order: MallOrder): boolean {
  const { owner, amount } = order
  const cards = Math.min(creditOf(owner), amount)
  const wallet = Math.min(innerWallet.balance(owner), roundMoney(amount - cards))
  const balance = Math.min(card.balance(owner), roundMoney(amount - cards - wallet))
  order.details.split = { cards, wallet, balance }
  order.rest = roundMoney(amount - cards - wallet - balance)
  if (!order.rest) payAtOnce(order)
  return !order.rest
}

function takeSplit({ owner, title, orderno, details: { split } }: MallOrder) {
  if (!split) return
  const { cards, wallet, balance } = split
  if (creditOf(owner) < cards || innerWallet.balance(owner) < wallet || card.balance(owner) < balance)
    throw new Refusal('余额不足，微信支付的部分将原路退回', 255)
  payFromCards(owner, cards, { title, orderno })
  innerWallet.pay(owner, wallet, { title, orderno })
  card.pay(owner, balance, { title, orderno })
}

/** The mall hears how far a payment is, and does what follows from it. */
export function learn(order: MallOrder) {
  const { details } = order
  lookAfter(order)
  if (order.state !== 'paid' || details.isKnown) return
  try {
    takeSplit(order)
  } catch (refusal) {
    outcomes.unpaid(order)
    throw refusal
  }
  const { deposit } = details
  if (!deposit || deposit.paid) {
    details.isKnown = true
    return
  }
  deposit.paid = order.orderno
  deposit.opens = dayjs().add(3, 'day').format('YYYY-MM-DD HH:mm:ss')
  const pieces = linesOf(order).reduce((sum, { number, gift }) => sum + (gift ? 0 : number), 0)
  Object.assign(order, { orderno: newNumber(''), amount: roundMoney(deposit.second * pieces), rest: undefined })
  details.split = undefined
  outcomes.unpaid(order)
}

/** An order by its number, that of one of its shops, or that of its payment. */
export function orderWithSn(owner: Member, sn: unknown): MallOrder {
  const wanted = String(sn)
  const found = orders
    .filter(isMall)
    .find(
      ({ owner: whose, orderno, details: { parentSn, parts, deposit } }) =>
        whose === owner && [orderno, parentSn, deposit?.paid, ...parts.map(({ orderSn }) => orderSn)].includes(wanted),
    )
  if (!found) throw new Refusal('订单不存在', 267)
  lookAfter(found)
  return found
}
