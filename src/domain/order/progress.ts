/*
 * Puts the progress of an order into words, once as a short state and once as a sentence. Both
 * filters look at the payment status first: 2 is unpaid, 1 is paid, and other values go to a table
 * of endings. Only for paid orders does the kind decide whether the pick or the delivery status
 * counts.
 */
import type { OrderProgress } from '@/types'
import { labels } from '@/utils/labels'
import { hasValue, num } from '@/utils/values'

/** 1: the member picks the order up. 2: the order is delivered. 3: neither. */
export type OrderKind = 1 | 2 | 3

const isUntouched = (order: OrderProgress, kind: OrderKind) =>
  kind === 3 || !hasValue(kind === 1 ? order.pickStatus : order.deliveryStatus)

const pickState = labels({ 1: '已完成', 2: '待提货' })
const endState = labels({ 3: '已退款', 4: '已取消', 5: '交易关闭' })

/** The state of an order in a word. */
export function payStatusFilter(order: OrderProgress, kind: OrderKind): string {
  const status = num(order.payStatus)
  if (status === 2) return isUntouched(order, kind) ? '待付款' : ''
  if (status !== 1) return endState(status)
  if (kind === 3) return '已支付'
  if (kind === 1) return pickState(order.pickStatus)
  return num(order.deliveryStatus) === 1 ? '已完成' : '待收货'
}

const pickTip = labels({ 1: '订单已完成', 2: '商家已接单，请出示核销码提货' })
const deliveryTip = labels({ 1: '订单已完成', 2: '订单已支付，待收货', 3: '快递已发出，请耐心等待' })
const endTip = labels({ 0: '订单已取消', 3: '订单已退款', 4: '订单已取消', 5: '超时未支付，订单已关闭' })

/** The state of an order in a sentence. */
export function payTipsFilter(order: OrderProgress, kind: OrderKind): string {
  // NaN keeps a missing status apart from 0, which `endTip` would report as cancelled.
  const status = num(order.payStatus, NaN)
  if (status === 2) {
    // Kinds 1 and 2 also need type 1 here, so an order may read 待付款 and yet have no tip.
    const isPayable = kind === 3 || (isUntouched(order, kind) && num(order.type) === 1)
    return isPayable ? '订单已提交，请在30分钟内付款，超时自动关闭' : ''
  }
  if (status !== 1) return endTip(status)
  if (kind === 3) return '订单已完成'
  return kind === 1 ? pickTip(order.pickStatus) : deliveryTip(order.deliveryStatus)
}
