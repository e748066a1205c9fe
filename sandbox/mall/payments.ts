import dayjs from 'dayjs'
import { roundMoney } from '@/utils/money'
import { credit, creditOf, payFromCards } from '../giftCards'
import { innerWallet } from '../innerWallet'
import { Refusal } from '../kit'
import { card } from '../memberCard'
import { newNumber } from '../numbers'
import { lookAfter, outcomes } from '../orders'
import { timeText } from '../times'
import { categoryNamed, isWithin } from './categories'
import {
  amountOf,
  COMPLETED,
  deliveryOf,
  isVirtual,
  linesOf,
  type MallOrder,
  type Part,
  SHIPPED,
  TO_SHIP,
} from './orders'
import { rewardOrder } from './rewards'
import { freightOf, PICK_UP } from './shops'

/** Goods of these categories can't be paid from the inner wallet. */
export const notForWallet = ['酒水饮品', '家用电器', '数码科技', '节令礼品']
const takesWallet = (order: MallOrder) =>
  !notForWallet.some(name => linesOf(order).some(({ goods }) => isWithin(goods.category.id, categoryNamed(name).id)))

/** What the wallet's history shows for an order: the mall's name and the goods. */
const walletBill = (order: MallOrder) => ({
  orderno: order.orderno,
  title: '途憩商城',
  goods: linesOf(order)
    .filter(({ gift }) => !gift)
    .map(({ goods, number }) => ({ goodsName: goods.name, quantity: number })),
})

function payFromWallet(order: MallOrder) {
  if (!takesWallet(order)) throw new Refusal('订单中有内部钱包不适用的商品，请选择其他支付方式', 255)
  innerWallet.pay(order.owner, order.amount, walletBill(order))
}

/** The purses that can pay a whole order, by the payment method that the app sends. */
export const purses: Record<string, { name: string; pay: (order: MallOrder) => void }> = {
  inner_wallet: { name: '内部钱包', pay: payFromWallet },
  giftCard: { name: '礼品卡', pay: order => payFromCards(order.owner, order.amount, order) },
}

export function payAtOnce(order: MallOrder) {
  outcomes.paid(order)
  learn(order)
}

export function payFromPurse(order: MallOrder, method: string) {
  const { name, pay } = purses[method]!
  pay(order)
  order.payName = name
  order.details.split = undefined
  payAtOnce(order)
}

/** Leaves the whole payment to WeChat. Returns whether the order is paid, so always `false`. */
export function payAsWhole(order: MallOrder): boolean {
  order.payName = '微信'
  order.details.split = undefined
  order.rest = undefined
  return false
}

/**
 * Splits a payment among the member's purses. Returns whether the order is paid by that, or WeChat has to pay the rest.
 */
export function splitPayment(order: MallOrder): boolean {
  const { owner, amount } = order
  const cards = Math.min(creditOf(owner), amount)
  const wallet = takesWallet(order) ? Math.min(innerWallet.balance(owner), roundMoney(amount - cards)) : 0
  const balance = Math.min(card.balance(owner), roundMoney(amount - cards - wallet))
  order.payName = '组合支付'
  order.details.split = { cards, wallet, balance }
  order.rest = roundMoney(amount - cards - wallet - balance)
  if (!order.rest) payAtOnce(order)
  return !order.rest
}

function takeSplit(order: MallOrder) {
  const { owner, title, orderno } = order
  const { split } = order.details
  if (!split) return
  const { cards, wallet, balance } = split
  if (creditOf(owner) < cards || innerWallet.balance(owner) < wallet || card.balance(owner) < balance)
    throw new Refusal('余额不足，微信支付的部分将原路退回', 255)
  payFromCards(owner, cards, { title, orderno })
  innerWallet.pay(owner, wallet, walletBill(order))
  card.pay(owner, balance, { title, orderno })
}

/** Codes come at once, services wait to be used, and everything else to be sent. */
function begin(part: Part, time: string) {
  const isCode = part.lines.every(({ goods }) => goods.virtual === 'code')
  part.stage = isCode ? COMPLETED : isVirtual(part.lines) ? SHIPPED : TO_SHIP
  part.log.unshift({ state: TO_SHIP, time })
}

const DEPOSIT_PAID = 102
const DAYS_TO_PAY_BALANCE = 3

function openBalance(order: MallOrder, deposit: NonNullable<MallOrder['details']['deposit']>) {
  deposit.paid = order.orderno
  const opens = dayjs().add(3, 'day')
  deposit.opens = timeText(opens)
  const pieces = linesOf(order).reduce((sum, { number, gift }) => sum + (gift ? 0 : number), 0)
  order.orderno = newNumber()
  order.payUntil = timeText(opens.add(DAYS_TO_PAY_BALANCE, 'day'))
  const [part] = order.details.parts as [Part]
  part.goodsAmount = roundMoney(deposit.second * pieces)
  part.freight = deliveryOf(part) === PICK_UP ? 0 : freightOf(part.shop, part.goodsAmount, part.address?.cityCode)
  order.amount = amountOf(part)
  part.log.unshift({ state: DEPOSIT_PAID, time: order.payTime! })
  payAsWhole(order)
  outcomes.unpaid(order)
}

/**
 * What happens after a payment: if it was a deposit, the rest of the price becomes due. If not, the shops begin with
 * their parts of the order.
 */
export function proceed(order: MallOrder) {
  const { details } = order
  if (details.deposit && !details.deposit.paid) return openBalance(order, details.deposit)
  details.isKnown = true
  for (const part of details.parts) begin(part, order.payTime!)
}

/** Lets the mall look whether an order is paid, and go on with the order if it is. */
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
  proceed(order)
  if (details.isKnown) rewardOrder(order)
}

/** Gives money back to where it came from: to the purses first, and the rest to WeChat. Returns a text that says so. */
export function refundMoney({ title, orderno, payName, details: { deposit } }: MallOrder, amount: number) {
  let open = amount
  for (const number of [orderno, deposit?.paid])
    for (const { giveBack } of [innerWallet, credit, card])
      if (number) open = roundMoney(open - giveBack({ title, orderno: number }, open))
  return `已退回${payName && payName !== '组合支付' ? payName : '原支付方式'}`
}
