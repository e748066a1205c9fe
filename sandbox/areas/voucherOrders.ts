/*
 * Sells voucher cards for money, points or both, and lists a member's orders for them. `orderCard`
 * checks limits and points and adds an unpaid order, but takes nothing yet. Once the order is
 * paid, `whenPaid.voucher` checks the limit again, takes the points, lowers the stock and issues
 * the cards. Those cards carry the order number, by which `beforeRefund.voucher` finds them to see
 * whether a refund is still possible.
 */
import {
  buyGiftCardApi,
  buyGiftCardByIntegralApi,
  cancelGiftCardOrderApi,
  findBuyableGiftCardListApi,
  findMyGiftCardOrderPageApi,
  getGiftCardOrderInfoApi,
} from '@/api/lzApi'
import type { Sent, VoucherOrderRecord } from '@/types'
import { roundMoney } from '@/utils/money'
import { credit, giftCards, issueCard, type Kind, kindOf, kinds } from '../giftCards'
import { answer, type Call, on, page, Refusal } from '../kit'
import { member, type Member, memberOfToken } from '../members'
import {
  addOrder,
  beforeRefund,
  cancelOrder,
  type Order,
  orderMakers,
  orderOf,
  orders,
  outcomes,
  ownOrders,
  payRequest,
  whenPaid,
} from '../orders'
import { points } from '../points'

type VoucherOrder = Order<'voucher'>
const isVoucher = (order: Order): order is VoucherOrder => order.kind === 'voucher'

const statuses = { unpaid: 1, paying: 1, paid: 2, closed: 4, refunded: 5 }
/**
 * A failed order shows 3 whatever its state is.
 */
const statusOf = ({ state, details }: VoucherOrder) => (details.failed ? 3 : statuses[state])

/** The older records have other names for some of their fields. */
function record(order: VoucherOrder, index: number): Sent<VoucherOrderRecord> {
  const { orderno, title, amount, payTime, updateTime, details } = order
  const { count, picture, points } = details
  const status = statusOf(order)
  const common = {
    payTime,
    refundTime: status === 5 ? updateTime : undefined,
    imageUrl: picture,
    pointsPrice: points,
  }
  // The index is the place in the member's whole list, so the first ten records get one set of
  // names and the rest the other. The list must therefore be mapped before it is filtered, and the
  // filter has to read both names of the status.
  return index < 10
    ? { ...common, orderNo: orderno, payStatus: status, giftCardName: title, buyCount: count, totalMoney: amount }
    : { ...common, orderno, status: String(status), name: title, count, payAmount: amount.toFixed(2) }
}

on(findMyGiftCardOrderPageApi, call => {
  const { payStatus } = call.data
  const found = ownOrders(member(call), isVoucher)
    .map(record)
    .filter(order => payStatus === undefined || Number(order.payStatus ?? order.status) === Number(payStatus))
  return page(found, call.data)
})

/**
 * The requests say `orderNo`, while `orderOf` is given `orderno`.
 */
const voucher = (call: Call) => orderOf({ ...call, data: { orderno: call.data.orderNo } }, 'voucher')

on(cancelGiftCardOrderApi, call => {
  cancelOrder(voucher(call))
  return null
})

on(getGiftCardOrderInfoApi, call => record(voucher(call), 0))

/** How many cards of a kind a member may still buy. */
function leftFor(owner: Member | undefined, { id, perPersonLimit }: Kind): number {
  const bought = orders
    .filter(isVoucher)
    .filter(({ owner: buyer, state, details }) => buyer === owner && state === 'paid' && details.card === id)
    .reduce((sum, { details }) => sum + details.count, 0)
  // A kind without a limit gives Infinity. The result can be negative: with a limit of 2 and 3
  // cards paid, it is -1, which `whenPaid.voucher` relies on.
  return Number(perPersonLimit ?? Infinity) - bought
}

on(findBuyableGiftCardListApi, call => {
  const owner = memberOfToken(call.headers.token)
  const shown = kinds.map(kind =>
    kind.perPersonLimit === undefined ? kind : { ...kind, remainPerPersonCount: leftFor(owner, kind) },
  )
  return page(shown, call.data)
})

/** Orders a card that is on sale, for what it costs now. */
function orderCard(owner: Member, { giftCardId, buyCount = 1 }: Call['data']): VoucherOrder {
  const kind = kindOf(giftCardId)
  const count = Number(buyCount) || 1
  const left = Math.min(leftFor(owner, kind), Number(kind.remainTotalCount ?? Infinity))
  if (left < count) throw new Refusal('已达购买上限，暂不可购买')
  // The way to pay is 1 for money, 2 for points and 3 for both; a missing one counts as 1. Two
  // cards of way 3 at 500 points and 10 in money cost 1000 points and 20.
  const way = Number(kind.buyLimit) || 1
  const inPoints = { 1: 0, 2: Number(kind.pointsPrice), 3: Number(kind.mixPointsPrice) }[way]! * count
  const price = { 1: Number(kind.cashPrice), 2: 0, 3: Number(kind.mixCashPrice) }[way]!
  // The points are just checked here and taken on payment, so an order that is never paid costs
  // none.
  if (points.balance(owner) < inPoints) throw new Refusal('积分不足')
  return addOrder({
    kind: 'voucher',
    owner,
    title: kind.name,
    amount: roundMoney(price * count),
    details: { count, picture: kind.imageUrl, card: kind.id, points: inPoints },
  })
}

whenPaid.voucher = order => {
  const { owner, orderno, details } = order
  const { card, count, points: price = 0 } = details
  // An order that names no card takes no points and issues nothing.
  if (!card) return
  const kind = kindOf(card)
  // Other orders may have been paid since this one was made. The refusal comes before points,
  // stock and cards are touched, so a refused order leaves them as they were.
  if (leftFor(owner, kind) < 0) throw new Refusal('已达购买上限，款项将原路退回')
  points.pay(owner, price, order)
  if (kind.remainTotalCount !== undefined) kind.remainTotalCount = Number(kind.remainTotalCount) - count
  for (let index = 0; index < count; index++) issueCard(owner, kind, { boughtWith: orderno })
}

beforeRefund.voucher = ({ orderno }) => {
  const cards = giftCards.cards.filter(({ boughtWith }) => boughtWith === orderno)
  // A card with less credit than it was issued with has been used or given away, and one such card
  // blocks the refund of the whole order.
  if (cards.some(card => credit.balance(card) < card.issued)) throw new Refusal('提货券已使用或已赠送，不能退款')
}

orderMakers['pagesLz/giftCard/appPay'] = query => {
  const owner = memberOfToken(query.appToken)
  return owner && orderCard(owner, query)
}

on(buyGiftCardByIntegralApi, call => {
  const order = orderCard(member(call), call.data)
  // No payment request is made here; the order is settled at once.
  outcomes.paid(order)
  return { orderNo: order.orderno }
})

on(buyGiftCardApi, call => {
  // With an order number, the existing order is paid, so trying again doesn't add a second one.
  const order = call.data.orderNo ? voucher(call) : orderCard(member(call), call.data)
  const { fields } = payRequest(order, call.data.payName)
  return answer({ ...fields, orderNo: order.orderno, payStatus: statusOf(order) })
})
