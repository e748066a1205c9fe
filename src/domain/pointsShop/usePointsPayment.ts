import {
  canPayInWechat,
  cancellationsSettled,
  lostBy,
  payByWechat,
  PAYMENT_PENDING,
  paymentsOf,
  RESULT_UNKNOWN,
} from '@/domain/pay'
import { tellFailure, toast } from '@/platform/feedback'
import { leaveFor, pageUrl, type Pass, useBusy, useIsHere, useLateReturn } from '@/runtime'
import type { ApiResponse, PayMsg, PointsOrder } from '@/types'
import { failureText, isLost, lookUp, NETWORK_GONE } from '@/utils/failures'
import { num, parseJson } from '@/utils/values'
import { findPointsOrder, pointsOrderApi, type PointsOrderKind } from './order'
import { settlePlaced } from './placed'

/** What a payment has to know of its order. */
export type Payable = Pick<PointsOrder, 'id' | 'orderNumber' | 'tableTime' | 'shopId' | 'paymentAmount'>

/** Makes the payments for an order, and remembers each until the shop knows how it has ended. */
const paymentsOfOrder = (order: Payable, kind: PointsOrderKind) =>
  paymentsOf({
    kind: 'pointsOrder',
    thing: order.orderNumber,
    async look() {
      const found = await findPointsOrder(kind, order)
      return { state: found?.isPaid ? 'paid' : found?.isUnpaid ? 'unpaid' : 'closed' }
    },
    waitsFor: 'oneLook',
    isOneOrder: true,
  })

const texts = {
  paid: '支付成功',
  pending: PAYMENT_PENDING,
  unknown: RESULT_UNKNOWN,
  cancelled: '用户取消支付',
  failed: '支付失败',
}
const OUT_OF_STOCK = 'NOT_STORK_LACK'
const IN_WECHAT = 2

/** Resolves when the last pay request has ended, even if its page has been closed. The next payment waits for that. */
let pending: Promise<unknown> = Promise.resolve()

/** 1 if the order's yuan are paid in WeChat, otherwise 0. The pages hand this number on in their addresses. */
export const payFlag = ({ payment }: PointsOrder) => (num(payment) === IN_WECHAT ? 1 : 0)

/**
 * Pays an order of the points shop, one attempt at a time, and only while the shop says that it is unpaid. After a
 * payment in WeChat, the page stays and calls `changed`. Without `changed`, the list of orders takes its place.
 */
export function usePointsPayment(changed?: () => unknown) {
  const isHere = useIsHere()
  const returnLate = useLateReturn()

  const show = (url: string) => (isHere() ? leaveFor(url) : returnLate())

  function showDone({ orderNumber }: Payable, orderType: PointsOrderKind) {
    settlePlaced(orderNumber)
    return show(pageUrl('pagesShop/payment/success', { orderType }))
  }
  const showOrder = (orderType: PointsOrderKind) =>
    changed && isHere() ? changed() : show(pageUrl('pagesShop/order/list', { orderType }))

  /** Asks the shop whether the order is still unpaid. If it isn't, shows the member what has become of it. */
  async function checkUnpaid(order: Payable, kind: PointsOrderKind): Promise<boolean> {
    const found = await lookUp(() => findPointsOrder(kind, order)).catch(failure => {
      const wasPaid = paymentsOfOrder(order, kind).all().length > 0
      throw { msg: failureText(failure, wasPaid ? RESULT_UNKNOWN : NETWORK_GONE) }
    })
    if (found?.isUnpaid) return true
    if (found?.isPaid) await showDone(order, kind)
    else if (isHere()) {
      toast(found?.state ? `订单${found.state}` : '订单不存在')
      await showOrder(kind)
    }
    return false
  }

  async function attempt(order: Payable, kind: PointsOrderKind, type: number, pass: Pass) {
    // A payment or a cancellation that is under way may still change the order. Look at the order only afterwards.
    await Promise.all([pending, cancellationsSettled()])
    if (!(await checkUnpaid(order, kind)) || !pass()) return
    const takesMoney = type === 1 && num(order.paymentAmount) > 0
    if (takesMoney && !canPayInWechat()) return

    function request() {
      const { id, orderNumber, tableTime, shopId } = order
      const payment = { id, payType: 2, isLoading: true, tableTime, orderNumber, shopId }
      const answer = pointsOrderApi[kind].pay(payment)
      pending = answer.catch(() => {})
      return answer
    }

    async function begin() {
      // If there is nothing to pay in WeChat, this request itself makes the payment. So it goes out in `send`, once the
      // app has stored the payment.
      if (!takesMoney) return { payment: { doubtEnds: lostBy() }, send: async () => void (await request()) }
      // If WeChat takes money, the request only gets the parameters for WeChat. Nothing has been paid yet.
      const payMsg = parseJson<PayMsg | undefined>((await request()).data, undefined)
      if (!payMsg?.package_str) throw { msg: '无法发起微信支付' }
      return { payment: {}, send: () => payByWechat(payMsg) }
    }

    function showFailure(msg: string) {
      const { id, orderNumber, tableTime, shopId, paymentAmount } = order
      const item = JSON.stringify({ id, orderNumber, tableTime, shopId, paymentAmount })
      return show(pageUrl('pagesShop/payment/failure', { item, orderType: kind, type, msg }))
    }

    try {
      const { end, failure } = await paymentsOfOrder(order, kind).pay(begin, pass)
      if (failure && isHere()) throw failure
      if (end === 'declined') return
      if (end === 'earlier' || (end === 'paid' && !takesMoney)) return await showDone(order, kind)
      if (end === 'unknown' && !takesMoney) return await showFailure(RESULT_UNKNOWN)
      if (end === 'paid') settlePlaced(order.orderNumber)
      toast(texts[end])
      await showOrder(kind)
    } catch (failure) {
      const { code, msg } = failure as ApiResponse
      if (String(code) === OUT_OF_STOCK) return isHere() && toast(msg)
      // The member may have paid on another phone meanwhile. Then there is no failure to show.
      if (await checkUnpaid(order, kind).catch(() => true))
        await showFailure(failureText(failure, isLost(failure) ? NETWORK_GONE : '支付失败'))
    }
  }

  return useBusy((pass, order: Payable, kind: PointsOrderKind, type: number) =>
    attempt(order, kind, type, pass).catch(failure => isHere() && tellFailure(failure)),
  )
}
