/*
 * Checks how a mall order is turned into a deadline, a countdown text, stages of payment and an
 * early closing. The orders are partial objects passed straight to the functions, so a field left
 * out counts as absent in the branch under test.
 */
import { expect, test } from 'vitest'
import type { MallOrderDetail } from '@/types'
import { readDate } from '@/utils/dates'
import { closeInTime, deadlineOf, stagesOf, timeLeft } from './deadlines'

/**
 * Handed to `deadlineOf` as its `now`, which keeps the expected seconds independent of the real
 * clock.
 */
const NOW = readDate('2026-12-23 10:00:00').valueOf()
const order = (fields: object) => fields as MallOrderDetail

// Expected are the seconds from NOW and the value of `then`. The ladder group gets 180 because
// `deadlineOf` adds 60 seconds to its `depositRemainTime` of 120. The presale has no
// `isStartRemainPay`, so its 90 seconds aren't counted down.
test.each([
  ['an unpaid order', { orderState: 10, deliverMethod: 1, remainTime: 600 }, [600, 'changes']],
  ['an unpaid order with the time of its end', { orderState: 10, cancelTime: '2026-12-23 10:01:00' }, [60, 'changes']],
  ['a group purchase', { orderType: 102, orderState: 10, deliverMethod: 1, remainTime: 600 }, [600, 'closesPayment']],
  ['a parcel', { orderState: 30, isVirtualGoods: 1, autoReceiveTime: '2026-12-24 10:00:00' }, [86_400, 'changes']],
  ['a service', { orderState: 30, isVirtualGoods: 2, autoReceiveTime: '2026-12-24 10:00:00' }, undefined],
  [
    'a ladder group whose balance is worked out',
    { orderType: 105, orderState: 10, ladderGroupDetailInfo: { orderSubState: 102, depositRemainTime: 120 } },
    [180, undefined],
  ],
  [
    'a presale whose balance has not opened',
    { orderType: 103, orderState: 10, presellInfo: { isAllPay: 0, orderSubState: 102, remainEndTime: 90 } },
    undefined,
  ],
  ['a paid order', { orderState: 20, remainTime: 600 }, undefined],
])('a mall order counts down to its next deadline if it has one: %s', (_, fields, expected) => {
  const found = deadlineOf(order(fields), NOW)
  expect(found && [(found.until - NOW) / 1000, found.then]).toEqual(expected)
})

// 90,061 seconds are 1 day, 1 hour, 1 minute and 1 second; the last second is dropped.
test.each([
  [90_061, '1天1小时01分钟'],
  [3900, '1小时05分钟'],
  [65, '01分钟'],
  [45, '45秒'],
])('the countdown of an order is shown in days, hours and minutes: %i seconds read %s', (seconds, text) =>
  expect(timeLeft(seconds)).toBe(text),
)

test('a member reads no amount for the rest of a group purchase until the mall has fixed it', () => {
  const group = {
    orderSubState: 102,
    depositRemainTime: 120,
    advanceDeposit: 5,
    needAdvanceDeposit: 5,
    remainAmount: 14,
  }
  const stages = (more: object = {}) =>
    stagesOf(order({ orderType: 105, ladderGroupDetailInfo: { ...group, ...more } }))
  // While `depositRemainTime` is above zero, '--' stands in for the 14 that the order already
  // carries.
  expect(stages()[1]).toMatchObject({ title: '尾款生成中', rows: [['商品尾款', '--']], isCurrent: true })
  expect(stages({ depositRemainTime: 0 })[1]).toMatchObject({ title: '阶段2：等待买家付款', rows: [['商品尾款', 14]] })
  // At sub-state 101 a ladder group gets its deposit stage alone.
  expect(stages({ orderSubState: 101 })).toHaveLength(1)
})

test('an order from a flash sale shows as closed once the time to pay is up', () => {
  // With no `refuseReason` and no time left, this order meets every condition of `closeInTime`; 60
  // seconds left are enough to get it back unchanged.
  const sale = { orderType: 104, orderState: 10, remainTime: 0 }
  expect(closeInTime(order(sale))).toMatchObject({ orderState: 0, orderStateValue: '交易关闭' })
  expect(closeInTime(order({ ...sale, remainTime: 60 }))).toMatchObject({ orderState: 10 })
})
