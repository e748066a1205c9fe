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

/** Payments of an order, of which the shop may learn later. */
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

/** Settles with the last pay request, also with that of a page which has been left meanwhile. */
let pending: Promise<unknown> = Promise.resolve()

/** Whether WeChat takes the yuan of an order, as the pages hand it on. */
export const payFlag = ({ payment }: PointsOrder) => (num(payment) === IN_WECHAT ? 1 : 0)

/**
 * Pays an order of the points shop, one attempt at a time, and only as long as the shop says that it is unpaid.
 * With `changed` the page stays after a payment in WeChat; otherwise it gives way to the orders.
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

  /** What comes of an order that is over shows at once. */
  async function isUnpaid(order: Payable, kind: PointsOrderKind): Promise<boolean> {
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
    await Promise.all([pending, cancellationsSettled()])
    if (!(await isUnpaid(order, kind)) || !pass()) return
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
      if (!takesMoney) return { payment: { doubtEnds: lostBy() }, send: async () => void (await request()) }
      // Nothing is paid before WeChat has what it needs for the yuan.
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
      // Another phone of the member may have paid meanwhile.
      if (await isUnpaid(order, kind).catch(() => true))
        await showFailure(failureText(failure, isLost(failure) ? NETWORK_GONE : '支付失败'))
    }
  }

  return useBusy((pass, order: Payable, kind: PointsOrderKind, type: number) =>
    attempt(order, kind, type, pass).catch(failure => isHere() && tellFailure(failure)),
  )
}
