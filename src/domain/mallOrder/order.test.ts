/*
 * Checks how `readMallOrder` turns raw order records into the texts, the payment due and the
 * product lines that the app shows. The tables go through `order`, which casts loose fields to a
 * record, so a row names just the fields that its rule reads.
 */
import { expect, test } from 'vitest'
import { numeric } from '@/utils/values'
import { readMallOrder, type MallOrderRecord } from './order'

/** Reads an order whose fields are plain numbers, although their type is `Numeric`. */
const order = (fields: Record<string, unknown>) => readMallOrder(fields as MallOrderRecord)

// A rider's state from 10 to 40 hides the order's own text while the order is in state 20 or 30.
// State 50 lies outside that range, so both texts appear, joined by `、`. A stock text replaces the
// order's text with or without a rider.
test.each([
  [{ orderState: 20, orderStateValue: '待发货' }, '待发货'],
  [{ orderState: 20, orderStateValue: '待发货', riderState: 20, riderStateValue: '骑手已接单' }, '骑手已接单'],
  [{ orderState: 20, orderStateValue: '待发货', riderState: 50, riderStateValue: '已取消' }, '待发货、已取消'],
  [
    { orderState: 20, orderStateValue: '待发货', stockStateValue: '备货中', riderState: 20, riderStateValue: '待接单' },
    '备货中、待接单',
  ],
  [{ orderState: 40, orderStateValue: '已完成', riderState: 40 }, '已完成'],
])('a member reads how far their mall order is: %j reads %s', (fields, text) => {
  expect(order(fields).stateText).toBe(text)
})

// In state 20 the title is the same as `stateText`, so the stock text replaces the order's. In
// state 40 the title lists both.
test.each([
  [{ orderState: 20, orderStateValue: '待发货', stockStateValue: '备货中' }, '备货中'],
  [{ orderState: 40, orderStateValue: '已完成', stockStateValue: '备货完成' }, '已完成、备货完成'],
])('the page of a mall order has the order’s state as its title: %j has %s', (fields, title) => {
  expect(order(fields).stateTitle).toBe(title)
})

const presale = { orderState: 10, orderType: 103 }
const group = { orderState: 10, orderType: 105 }

// A balance can be paid once `depositRemainTime` is down to 0: with 60 left, nothing is due,
// although `remainEndTime` is 90. A presale also needs `remainEndTime` above 0 and
// `isStartRemainPay`, while type 105 needs neither. Fields in `presellInfo` or
// `ladderGroupDetailInfo` override those of the order itself.
test.each([
  [{ orderState: 10, orderType: 1 }, 'whole', false],
  [{ orderState: 20, orderType: 1 }, undefined, false],
  [{ ...presale, orderSubState: 101 }, 'whole', false],
  [{ ...presale, orderSubState: 102, depositRemainTime: 0, remainEndTime: 60 }, 'balance', true],
  [{ ...presale, orderSubState: 102, depositRemainTime: 60, remainEndTime: 90 }, undefined, true],
  [{ ...presale, orderSubState: 102, remainEndTime: 0 }, undefined, true],
  [{ ...presale, presellInfo: { orderSubState: 102, remainEndTime: '60', isStartRemainPay: true } }, 'balance', true],
  [{ ...presale, presellInfo: { orderSubState: 102, remainEndTime: 60, isStartRemainPay: false } }, undefined, true],
  [{ ...group, orderSubState: 102, depositRemainTime: 60 }, undefined, true],
  [{ ...group, orderSubState: 102, depositRemainTime: 0, isRefundDeposit: true }, 'balance', false],
  [{ ...group, ladderGroupDetailInfo: { orderSubState: 102, isRefundDeposit: true } }, 'balance', false],
])(
  'a mall order says what is to be paid next, and if cancelling loses the deposit: %j, %s, %s',
  (fields, due, isLost) => {
    expect(order(fields)).toMatchObject({ due, losesDeposit: isLost })
  },
)

test('an order from several shops shows the goods of all of them', () => {
  // Without a product list of its own, the order gets its lines from its child orders, flattened
  // in their order.
  const childOrdersVOS = [
    { orderProductListVOList: [{ productId: 1 }, { productId: 2, isGift: numeric(1) }] },
    { orderProductListVOList: [{ productId: 3 }] },
  ]
  expect(readMallOrder({ childOrdersVOS }).lines).toMatchObject([
    { productId: 1, isGift: false },
    { productId: 2, isGift: true },
    { productId: 3, isGift: false },
  ])
})
