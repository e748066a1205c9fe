/*
 * Builds the buttons a member sees for an order of the points shop: cancel, pay, refund, parcel,
 * receipt and address. `unpaidActions` and `deliveryActions` pick buttons from the flags of the
 * order, and each button runs a request or opens a page. Requests that change the order end in
 * `changed`, so that the caller can load it again. The busy flags belong to one call of
 * `usePointsOrder` and not to one order, so in a list they show on the same button of other orders
 * too.
 */
import { ref } from 'vue'
import { cancelRefundOrder, offlineOrderReceiveOk } from '@/api/shopApi'
import { confirmCancel, type OrderAction } from '@/domain/order'
import { succeeds, toast } from '@/platform/feedback'
import { jump, pageUrl, useBusy, useIsHere, useLateReturn } from '@/runtime'
import { orArrived } from '@/utils/failures'
import { findPointsOrder, pointsOrderApi, type PointsOrderView } from './order'
import { payFlag, usePointsPayment } from './usePointsPayment'

/** What a member can do with an order of the points shop. Calls `changed` when the order may have changed. */
export function usePointsOrder(changed: () => unknown) {
  const isHere = useIsHere()
  const returnLate = useLateReturn()
  // Because `changed` is handed on, a payment in WeChat leaves the member on this page instead of
  // opening the list of orders.
  const { busy: isPaying, run: pay } = usePointsPayment(changed)

  /** Waits for `work`. If it fails, loads the order: `isDone` tells whether the request has succeeded all the same. */
  const settle = (
    work: Promise<unknown>,
    order: PointsOrderView,
    isDone: (found: PointsOrderView) => boolean,
  ): Promise<unknown> =>
    orArrived(work, async () => {
      // An order that can't be found counts as not done, and `isDone` is never asked about it.
      const found = await findPointsOrder(order.kind, order)
      return !!found && isDone(found)
    })

  /** True while an order is being cancelled. Its button shows this after the member has closed the dialog. */
  const isCancelling = ref(false)
  async function sendCancellation({ kind, orderNumber, tableTime }: PointsOrderView) {
    isCancelling.value = true
    const answer = pointsOrderApi[kind].cancel({ orderNumber, tableTime })
    // The flag falls after a failure too, and the failure still reaches `confirmCancel`.
    await answer.finally(() => (isCancelling.value = false))
  }

  const { run: cancel } = useBusy(async (_, order: PointsOrderView) => {
    await confirmCancel(
      {
        orderno: String(order.orderNumber),
        send: () => sendCancellation(order),
        async isCancelled() {
          // An order that exists but is neither paid nor unpaid counts as cancelled. One that
          // isn't found doesn't.
          const found = await findPointsOrder(order.kind, order)
          return found && !found.isPaid && !found.isUnpaid
        },
      },
      { question: { title: '提示', text: '确定要取消该订单？' }, done: '取消成功' },
    )
    await changed()
  })

  // The order is loaded again even if `work` has failed, since its state may differ from what the
  // page shows. Only the toast depends on success.
  async function change(work: () => Promise<unknown>, done: string) {
    if (await succeeds(work)) toast(done)
    await (isHere() ? changed() : returnLate())
  }

  const { busy: isReceiving, run: receive } = useBusy(async (_, order: PointsOrderView) => {
    const { id, tableTime } = order
    // If the answer is lost, an order that is no longer coming proves that the receipt went
    // through.
    const work = () => settle(offlineOrderReceiveOk({ id, tableTime }), order, ({ isComing }) => !isComing)
    await change(work, '收货成功')
  })

  const { busy: isRevoking, run: revokeRefund } = useBusy(async (_, order: PointsOrderView) => {
    const { orderNumber, tableTime } = order
    const work = () => settle(cancelRefundOrder({ orderNumber, tableTime }), order, ({ refund }) => !refund)
    await change(work, '撤销成功')
  })

  function askRefund({ kind: orderType, orderNumber, tableTime, integrate, paymentAmount }: PointsOrderView) {
    const params = JSON.stringify({ orderType, orderNumber, tableTime, integrate, paymentAmount })
    jump(pageUrl('pagesShop/refund/index', { params }))
  }

  // Only the withdrawal of a request has a busy flag, because the other two cases just open the
  // refund page.
  const refundAction = (order: PointsOrderView): OrderAction =>
    order.isRefundAsked
      ? { name: '撤销申请', isBusy: isRevoking.value, run: () => revokeRefund(order) }
      : { name: order.isRefundRefused ? '重新申请' : '申请退款', run: () => askRefund(order) }

  function changeAddress({ isChangeAsked, orderNumber, tableTime }: PointsOrderView) {
    if (isChangeAsked) toast('地址修改申请审核中')
    else jump(pageUrl('pagesShop/address/update', { orderNumber, tableTime }))
  }

  const unpaidActions = (order: PointsOrderView, payText = '立即支付'): OrderAction[] => [
    ...(order.isUnpaid ? [{ name: '取消订单', isBusy: isCancelling.value, run: () => cancel(order) }] : []),
    ...(order.isPayable
      ? [{ name: payText, isMain: true, isBusy: isPaying.value, run: () => pay(order, order.kind, payFlag(order)) }]
      : []),
  ]

  // The refund button comes first for an order on its way; the rest depend on its data. With
  // `expressInfo` and `canChangeAddress` but without `canReceive`, the member gets refund, parcel
  // and address.
  function deliveryActions(order: PointsOrderView): OrderAction[] {
    if (!order.isComing) return []
    return [
      refundAction(order),
      ...(order.deliverys?.expressInfo ? [{ name: '查看物流', run: () => openParcel(order) }] : []),
      ...(order.canReceive
        ? [{ name: '确认收货', isMain: true, isBusy: isReceiving.value, run: () => receive(order) }]
        : []),
      ...(order.canChangeAddress ? [{ name: '修改地址', run: () => changeAddress(order) }] : []),
    ]
  }

  return { unpaidActions, deliveryActions, refundAction }
}

/** Shows what has come of a refund. */
export const openRefund = ({ orderNumber }: PointsOrderView) =>
  jump(pageUrl('pagesShop/refund/record', { orderNumber }))

export const openParcel = ({ orderNumber, tableTime }: PointsOrderView) =>
  jump(pageUrl('pagesShop/logistics/index', { orderNumber, tableTime }))
