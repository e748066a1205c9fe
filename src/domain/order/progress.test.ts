/*
 * Runs each order through both filters, so that the word and the sentence for one state are
 * checked side by side. An empty text means that there is nothing to show.
 */
import { expect, it } from 'vitest'
import type { OrderProgress, Sent } from '@/types'
import { payStatusFilter, payTipsFilter } from './progress'

const payable = '订单已提交，请在30分钟内付款，超时自动关闭'

// For unpaid orders, an empty or null pick or delivery status counts as absent, but 0 counts as a
// status and leaves both texts empty.
it.each<[Sent<OrderProgress>, 1 | 2 | 3, string, string]>([
  [{ payStatus: '1', pickStatus: '2' }, 1, '待提货', '商家已接单，请出示核销码提货'],
  [{ payStatus: 1, pickStatus: 0 }, 1, '', ''],
  [{ payStatus: 2, type: 1 }, 1, '待付款', payable],
  [{ payStatus: 2, pickStatus: '', type: 1 }, 1, '待付款', payable],
  [{ payStatus: 2, pickStatus: 0, type: 1 }, 1, '', ''],
  [{ payStatus: 1, deliveryStatus: 1 }, 2, '已完成', '订单已完成'],
  [{ payStatus: 1, deliveryStatus: 3 }, 2, '待收货', '快递已发出，请耐心等待'],
  [{ payStatus: 2, deliveryStatus: null, type: 2 }, 2, '待付款', ''],
  [{ payStatus: 2 }, 3, '待付款', payable],
  [{ payStatus: 1 }, 3, '已支付', '订单已完成'],
  [{ payStatus: 0 }, 3, '', '订单已取消'],
  [{ payStatus: 5 }, 2, '交易关闭', '超时未支付，订单已关闭'],
  [{}, 1, '', ''],
])('an order says in words how far it is: %j of kind %i', (order, kind, state, tip) => {
  expect(payStatusFilter(order as OrderProgress, kind)).toBe(state)
  expect(payTipsFilter(order as OrderProgress, kind)).toBe(tip)
})
