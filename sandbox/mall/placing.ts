/*
 * Turns a priced bill into a mall order and moves the coupons, points and stock that belong to it.
 * `place` refuses a member with too few points before anything changes, then adds the order, takes
 * what the bill used and empties the shelf. `placeBalance` prices an existing order anew, handing
 * back the earlier coupons and points before it takes the new ones. Both get one part per shop
 * from `partsOf`, and closing an order undoes what `place` took.
 */
import dayjs from 'dayjs'
import { roundMoney } from '@/utils/money'
import { Refusal } from '../kit'
import type { Member } from '../members'
import { newNumber } from '../numbers'
import { addOrder, orders, whenClosed } from '../orders'
import { points } from '../points'
import { refund } from '../purse'
import { timeText } from '../times'
import { UNUSED, USED } from './coupons'
import { isMall, linesOf, type MallOrder, type MallSale, type Note, type Part, TO_SHIP } from './orders'
import { payAtOnce } from './payments'
import { POINTS_PER_YUAN, type Priced, shares, type Wanted } from './prices'
import { takeFromShelf } from './stock'

interface Draft extends Pick<MallSale, 'type' | 'reserve' | 'placeOrderSn' | 'deposit'>, Pick<Part, 'address'> {
  bill: Priced
  /** By the id of the shop that each note is for. */
  notes: Map<string, Note>
  /** Only for orders of the past. */
  createTime?: string
}

const newLineId = () =>
  1 +
  Math.max(
    70_000,
    ...orders
      .filter(isMall)
      .flatMap(linesOf)
      .map(({ id }) => id),
  )

/** The shops' parts of what an order costs. */
function partsOf(
  { groups, mallOff, pointsOff, freightOff }: Priced,
  notes: Draft['notes'],
  address: Part['address'],
  createTime?: string,
): Part[] {
  const sizes = groups.map(({ amount }) => amount)
  // Each share is rounded and the last shop gets what is left, so the shares add up to the whole:
  // 10 off amounts of 30 and 60 gives 3.33 and 6.67.
  const [ofMall, ofPoints] = [shares(mallOff, sizes), shares(pointsOff, sizes)]
  // Split by freight, not by goods, so a shop that sends for free gets no share of a freight
  // coupon.
  const ofFreight = shares(
    freightOff,
    groups.map(({ freight }) => freight),
  )
  // Read once and counted up here, because `newLineId` can't see these lines until the order is
  // added. A first line with two gifts gets 70001, and its gifts 70002 and 70003.
  let id = newLineId()
  return groups.map(({ shop, lines, goodsAmount, promotion, couponOff, freight }, place) => ({
    orderSn: newNumber('S', createTime),
    ...{ shop, address, goodsAmount, promotion, freight, delivery: shop.delivery, lowered: 0, parcels: [], log: [] },
    lines: lines.flatMap(line => [
      { ...line, id: id++, sent: 0 },
      ...(line.goods.gifts ?? []).map(gift => ({ ...line, id: id++, sent: 0, gift, price: 0 })),
    ]),
    shopCoupon: couponOff,
    mallCoupon: ofMall[place]!,
    pointsOff: ofPoints[place]!,
    freightCoupon: ofFreight[place]!,
    note: notes.get(String(shop.id)),
    stage: TO_SHIP,
  }))
}

/** Takes the coupons and points that an order was priced with. */
function take(order: MallOrder, bill: Priced) {
  const offers = [...bill.groups.flatMap(({ coupons }) => coupons), ...bill.ofMall, ...bill.ofFreight]
  // Only chosen coupons are kept with the order; `giveBack` relies on this list to free them.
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
  // A negative number puts pieces back. Gifts are skipped since `place` never took them from the
  // shelf.
  for (const { product, number, gift } of linesOf(order)) if (!gift) takeFromShelf(product, -number)
  // Keeps a reason that was set before closing.
  order.details.ended ??= '超时未支付，系统自动取消'
}

const titleOf = ([first, ...others]: Wanted[]) =>
  `${first!.goods.name}${others.length ? `等${others.length + 1}件` : ''}`

const MINUTES_TO_PAY = 30

const mustHave = (owner: Member, { points: wanted }: Priced, taken = 0) => {
  if (points.balance(owner) + taken < wanted) throw new Refusal('积分不足', 255)
}

/** The coupons and points that were taken for an order. */
export const takenFor = ({ details: { coupons, parts } }: MallOrder) => ({
  coupons,
  points: roundMoney(parts.reduce((sum, { pointsOff }) => sum + pointsOff, 0)) * POINTS_PER_YUAN,
})

export function place(owner: Member, { bill, notes, address, createTime, ...draft }: Draft): MallOrder {
  mustHave(owner, bill)
  const lines = bill.groups.flatMap(({ lines }) => lines)
  const order = addOrder({
    kind: 'mall',
    owner,
    createTime,
    title: titleOf(lines),
    amount: bill.total,
    payUntil: timeText(dayjs(createTime).add(MINUTES_TO_PAY, 'minute')),
    details: {
      parentSn: newNumber('P', createTime),
      parts: partsOf(bill, notes, address, createTime),
      coupons: [],
      ...draft,
    },
  })
  // Needs the added order, as it writes the coupons into its details and books the points against
  // it.
  take(order, bill)
  for (const { product, number } of lines) takeFromShelf(product, number)
  if (!order.amount) payAtOnce(order)
  return order
}

/**
 * Prices the rest of an order whose deposit is paid, with the coupons, points and address that the member has chosen
 * now.
 */
export function placeBalance(order: MallOrder, { bill, notes, address }: Pick<Draft, 'bill' | 'notes' | 'address'>) {
  // Points already in this order count as available: with a balance of 200 and 300 taken, 500 can
  // be chosen.
  mustHave(order.owner, bill, takenFor(order).points)
  // Must precede `take`, which replaces the list of coupons: the old ones would stay used
  // otherwise.
  giveBack(order)
  const { details } = order
  const { orderSn, lines, log } = details.parts[0]!
  // Number, lines and log survive from the first part, so line ids stay valid. This expects a bill
  // with a single shop.
  details.parts = partsOf(bill, notes, address).map(part => ({ ...part, orderSn, lines, log }))
  order.amount = bill.total
  take(order, bill)
}
