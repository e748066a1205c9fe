/*
 * Tells the payment page what a member can pay an order with, takes the payment, and brings an
 * order up to date with its payment. A page first asks for the pay info until the order is made;
 * `payMallOrder` then settles it from a purse, as a combination or through WeChat. `payable`
 * guards both steps against orders that are already paid or cancelled.
 */
import { getMallPayInfo, payMallOrder, syncMallPayment } from '@/api/mallApi'
import type { MallPayInfo, MallPayment, Sent } from '@/types'
import { creditOf } from '../giftCards'
import { innerWallet } from '../innerWallet'
import { type Call, on, Refusal } from '../kit'
import { linesOf, type MallOrder, orderToPay } from '../mall/orders'
import { learn, notForWallet, payAsWhole, payFromPurse, purses, splitPayment } from '../mall/payments'
import { POINTS_PER_YUAN } from '../mall/prices'
import { isReady, submissionOf } from '../mall/submissions'
import { card } from '../memberCard'
import { wechat } from '../orders'
import { points } from '../points'
import { mallMember } from './mall'

const [BEING_MADE, FAILED, MADE] = [1, 2, 3]
const NOT_TO_BE_PAID = 267

function payable(call: Call): MallOrder {
  const order = orderToPay(mallMember(call), call.data.paySn)
  const { isKnown, deposit } = order.details
  // With a deposit, only the number that has already been paid is refused; the rest of the order
  // can still be paid under another one.
  if (isKnown || deposit?.paid === call.data.paySn) throw new Refusal('订单已支付', NOT_TO_BE_PAID)
  if (order.state === 'closed' || order.state === 'refunded') throw new Refusal('订单已取消', NOT_TO_BE_PAID)
  return order
}

/** Gift cards can only pay for goods from the operator's own shops. */
const takesCards = (order: MallOrder) => linesOf(order).every(({ goods }) => goods.shop.own)

on(getMallPayInfo, (call): Sent<MallPayInfo> => {
  const { paySn } = call.data
  const owner = mallMember(call)
  // Readiness and failure are checked before `payable`, so an order still being made, or one that
  // failed, is reported as a state and not refused.
  if (!isReady(paySn)) return { paySn, dealState: BEING_MADE }
  const failReason = submissionOf(paySn)?.failure
  // Compared with `undefined`, so that even an empty reason counts as a failure.
  if (failReason !== undefined) return { paySn, dealState: FAILED, failReason }
  const order = payable(call)
  return {
    paySn,
    needPay: order.amount,
    balanceAvailable: card.balance(owner),
    walletBalanceAvailable: innerWallet.balance(owner),
    giftCardBalanceAvailable: creditOf(owner),
    integralAvailable: points.balance(owner) / POINTS_PER_YUAN,
    isGiftCard: takesCards(order) ? '1' : '0',
    showComboPay: takesCards(order),
    onlyShowComboPay: linesOf(order).some(({ goods }) => goods.onlyCombined),
    walletAstrict: notForWallet.map(astrictClassifyName => ({ astrictClassifyName })),
    dealState: MADE,
  }
})

on(payMallOrder, (call): Sent<MallPayment> => {
  const { payMethod, paySn } = call.data
  if (!isReady(paySn)) throw new Refusal('订单正在生成，请稍后再试', 255)
  // Another phone of the member may have paid: the mall asks the channel before it takes a second payment.
  learn(payable(call))
  // Checked once more, because `learn` may just have found the order paid; this then refuses a
  // second payment.
  const order = payable(call)
  if (order.state === 'paying') throw new Refusal('订单正在支付，请稍后再试', 255)
  if (payMethod in purses) {
    payFromPurse(order, payMethod)
    return {}
  }
  if (payMethod !== 'wechat' && payMethod !== 'combo') throw new Refusal('暂不支持该支付方式', 255)
  // A truthy result means that nothing is left for WeChat, and the empty answer tells the page so.
  if (payMethod === 'combo' ? splitPayment(order) : payAsWhole(order)) return {}
  const { package_str, ...prepaid } = wechat(order)
  return { data: { ...prepaid, appId: 'wx5f2c8e1a9d3b7046', partnerid: '1604823971', prepayid: package_str } }
})

// Uses `orderToPay` and not `payable`, so asking about a paid order is no error.
on(syncMallPayment, call => learn(orderToPay(mallMember(call), call.data.paySn)))
