/*
 * Checks the names of the buttons that an order offers in the list and on its own page, going from
 * the raw record through `readMallOrder` to `mallOrderButtons`.
 */
import { expect, test } from 'vitest'
import { mallOrderButtons } from './buttons'
import { readMallOrder, type MallOrderRecord } from './order'

const sent = { isVirtualGoods: 1, deliverMethod: 1 }

// Each row gives a description, the fields that differ from `sent`, and the buttons in the list
// and on the page. A locked unpaid order, for example, loses the change of address in the list but
// keeps it on its page.
test.each([
  ['to pay', { orderState: 10 }, '修改地址 取消订单 立即支付', '修改地址 取消订单 去付款'],
  ['to pay, locked', { orderState: 10, lockState: 1 }, '取消订单 立即支付', '修改地址 取消订单 去付款'],
  ['to ship', { orderState: 20 }, '修改地址', '修改地址'],
  ['to ship, locked', { orderState: 20, lockState: 1 }, '', ''],
  ['to ship from a stock made ready', { orderState: 20, stockState: 2 }, '', ''],
  ['on its way', { orderState: 30 }, '查看物流 确认收货', '查看物流 确认收货'],
  ['brought by the shop', { orderState: 30, deliverMethod: 3, isSelfDelivery: 1 }, '', '确认收货'],
  ['to be picked up', { orderState: 30, deliverMethod: 2 }, '提货凭证', '提货凭证'],
  ['completed', { orderState: 40, evaluateState: 1 }, '查看物流 评价', '查看物流 评价'],
  ['reviewed', { orderState: 40, evaluateState: 3 }, '查看物流 删除订单', '查看物流'],
  ['closed', { orderState: 50 }, '删除订单', '删除订单'],
])('a mall order offers the buttons that fit its state: an order %s', (_, fields, inList, onPage) => {
  const order = readMallOrder({ ...sent, ...fields } as unknown as MallOrderRecord)
  const names = (place: Parameters<typeof mallOrderButtons>[1]) =>
    mallOrderButtons(order, place)
      .map(({ name }) => name)
      .join(' ')
  // The names are joined in order, so a changed sequence fails as well. An empty text means no
  // buttons.
  expect([names('orderList'), names('orderDetail')]).toEqual([inList, onPage])
})
