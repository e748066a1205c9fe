import {
  appOfflineOrderInfo,
  cancelDeliverOrder,
  cancelOnlineTakeOrder,
  getAppOfflineOrder,
  getDeliverOrder,
  getDeliverOrderInfo,
  payDistributionOrder,
  payOnlineOrder,
} from '@/api/shopApi'
import { payStatusFilter } from '@/domain/order'
import { costText } from '@/domain/points'
import type { PointsOrder, PointsOrderLine } from '@/types'
import { labels } from '@/utils/labels'
import { listOf, num, type Readable } from '@/utils/values'

/** Orders are picked up at a store, or a courier brings them. */
export const [PICK_UP, DELIVERY] = [1, 2] as const
export type PointsOrderKind = typeof PICK_UP | typeof DELIVERY

/** Reads the kind of an order from a page's query or a record. Anything but a pick-up is a delivery. */
export const orderKind = (type: Readable): PointsOrderKind => (num(type) === PICK_UP ? PICK_UP : DELIVERY)

export const pointsOrderApi = {
  [PICK_UP]: {
    list: getAppOfflineOrder,
    find: appOfflineOrderInfo,
    pay: payOnlineOrder,
    cancel: cancelOnlineTakeOrder,
  },
  [DELIVERY]: {
    list: getDeliverOrder,
    find: getDeliverOrderInfo,
    pay: payDistributionOrder,
    cancel: cancelDeliverOrder,
  },
}

const [PAID, UNPAID] = [1, 2]
const [DONE, WAITING] = [1, 2]
const PAYABLE = 1
const WITHOUT_YUAN = 6
const [ASKED, GIVEN, REFUSED] = [0, 1, 2]

const refunds: Record<number, { title: string; text: string }> = {
  [ASKED]: { title: '商家审核中', text: '您的退款申请已提交，请等待审核' },
  [GIVEN]: { title: '退款成功', text: '退款成功' },
  [REFUSED]: { title: '退款失败', text: '商家拒绝退款，查看详情' },
}

const addressChange = labels({
  [ASKED]: '地址修改申请正在审核中，请耐心等待',
  [GIVEN]: '地址修改申请审核通过，已修改成功',
  [REFUSED]: '地址修改申请审核失败，原因：',
})

/** Reads an order of the points shop, and says what can be done with it. */
export function readPointsOrder(order: PointsOrder, kind: PointsOrderKind) {
  const payStatus = num(order.payStatus)
  const isPaid = payStatus === PAID
  const state = payStatusFilter(order, kind)
  const isUnpaid = payStatus === UNPAID && !!state
  const refund = refunds[num(order.refundStatus, NaN)]
  const change = num(order.updateRecordStatus, NaN)
  const changeText = addressChange(change)
  const isComing = kind === DELIVERY && isPaid && num(order.deliveryStatus) > DONE
  const hasLeft = !!order.deliverys?.expressNumber
  const hasYuan = num(order.payment) !== WITHOUT_YUAN
  return {
    ...order,
    kind,
    state,
    isPaid,
    hasYuan,
    isDelivery: kind === DELIVERY,
    isUnpaid,
    isPayable: isUnpaid && num(order.type) === PAYABLE,
    isCollected: kind === PICK_UP && isPaid && num(order.pickStatus) === DONE,
    /** True while the goods lie ready at the store. */
    isToCollect: kind === PICK_UP && isPaid && num(order.pickStatus) === WAITING,
    isComing,
    refund,
    isRefundAsked: num(order.refundStatus, NaN) === ASKED,
    isRefundRefused: num(order.refundStatus, NaN) === REFUSED,
    canReceive: isComing && hasLeft,
    canChangeAddress: isComing && !hasLeft && !(changeText && refund),
    isChangeAsked: change === ASKED,
    changeText: changeText && changeText + (change === REFUSED ? (order.refuseReason ?? '') : ''),
    /** The price of the goods in yuan, including those that were sold for points. */
    goodsAmount: listOf(order.details).reduce((sum, { price, number }) => sum + num(price) * num(number), 0),
    /** The price of the whole order in points and yuan, as text. */
    total: costText(order.integrate, hasYuan ? order.paymentAmount : 0) || '￥0.00',
  }
}
export type PointsOrderView = ReturnType<typeof readPointsOrder>

const [FOR_YUAN, FOR_POINTS] = [1, 2]

/** The price of one piece of an order line, as text. */
export function linePrice({ priceState, ...line }: PointsOrderLine): string {
  if (num(priceState) === FOR_YUAN) return costText(0, line.price)
  return num(priceState) === FOR_POINTS
    ? costText(line.integrate, 0)
    : costText(line.integrateAndCash, line.cashAndIntegrate)
}

export async function findPointsOrder(
  kind: PointsOrderKind,
  { orderNumber, tableTime }: PointsOrder,
): Promise<PointsOrderView | undefined> {
  const { data } = await pointsOrderApi[kind].find({ isLoading: true, orderNumber, tableTime })
  return data && readPointsOrder(data, kind)
}
