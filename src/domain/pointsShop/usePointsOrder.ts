import { cancelRefundOrder, offlineOrderReceiveOk } from '@/api/shopApi'
import { confirmCancel, type OrderAction } from '@/domain/order'
import { succeeds, toast } from '@/platform/feedback'
import { jump, pageUrl } from '@/runtime'
import { useBusy } from '@/utils/busy'
import { pointsOrderApi, type PointsOrderView } from './order'
import { payFlag, usePointsPayment } from './usePointsPayment'

/** What a member can do with an order of the points shop; `changed` follows every try. */
export function usePointsOrder(changed: () => unknown) {
  const { run: pay } = usePointsPayment(changed)

  const { run: cancel } = useBusy(async ({ kind, orderNumber, tableTime }: PointsOrderView) => {
    const send = () => pointsOrderApi[kind].cancel({ orderNumber, tableTime }).finally(changed)
    await confirmCancel(send, { text: '确定要取消该订单？', done: '取消成功' })
  })

  const { busy: isBusy, run: change } = useBusy(async (send: () => Promise<unknown>, done: string) => {
    if (await succeeds(send)) toast(done)
    await changed()
  })

  const receive = ({ id, tableTime }: PointsOrderView) =>
    change(() => offlineOrderReceiveOk({ id, tableTime }), '收货成功')
  const revokeRefund = ({ orderNumber, tableTime }: PointsOrderView) =>
    change(() => cancelRefundOrder({ orderNumber, tableTime }), '撤销成功')

  function askRefund({ kind: orderType, orderNumber, tableTime, integrate, paymentAmount }: PointsOrderView) {
    const params = JSON.stringify({ orderType, orderNumber, tableTime, integrate, paymentAmount })
    jump(pageUrl('pagesShop/refund/index', { params }))
  }

  const refundAction = (order: PointsOrderView): OrderAction =>
    order.isRefundAsked
      ? { name: '撤销申请', isBusy: isBusy.value, run: () => revokeRefund(order) }
      : { name: order.isRefundRefused ? '重新申请' : '申请退款', run: () => askRefund(order) }

  function changeAddress({ isChangeAsked, orderNumber, tableTime }: PointsOrderView) {
    if (isChangeAsked) toast('地址修改申请审核中')
    else jump(pageUrl('pagesShop/address/update', { orderNumber, tableTime }))
  }

  const unpaidActions = (order: PointsOrderView, payText = '立即支付'): OrderAction[] => [
    ...(order.isUnpaid ? [{ name: '取消订单', run: () => cancel(order) }] : []),
    ...(order.isPayable ? [{ name: payText, isMain: true, run: () => pay(order, order.kind, payFlag(order)) }] : []),
  ]

  function deliveryActions(order: PointsOrderView): OrderAction[] {
    if (!order.isComing) return []
    return [
      refundAction(order),
      ...(order.deliverys?.expressInfo ? [{ name: '查看物流', run: () => openParcel(order) }] : []),
      ...(order.canReceive ? [{ name: '确认收货', isMain: true, run: () => receive(order) }] : []),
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
