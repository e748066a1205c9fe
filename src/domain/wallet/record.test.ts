/*
 * Passes wallet changes with different fields filled in to `readWalletRecord` and checks the row
 * that comes out.
 */
import { expect, it } from 'vitest'
import type { Sent, WalletChangeRecord } from '@/types'
import { readWalletRecord } from './record'

// A row names just the fields that matter to it, since `toMatchObject` ignores the rest. In the
// third, the digits come from `amount` but the sign from `changeAmount`, so "+30.00" with -30
// reads "-30.00".
it.each<[Sent<WalletChangeRecord>, object]>([
  [{ changeType: '2' }, { title: '内部钱包充值', typeName: '充值', amount: '+0.00' }],
  [
    { type: 3, changeAmount: -8, orderNo: 'A1' },
    { title: '订单退款：A1', amount: '-8' },
  ],
  [
    { type: 1, amount: '+30.00', changeAmount: -30 },
    { amount: '-30.00', isIncrease: false },
  ],
  [
    { type: 4, changeAmount: '12.50', remark: '补差' },
    { amount: '+12.5', lines: ['订单编号：-', '备注：补差'] },
  ],
  [
    { goodsName: '抓饭', beforeBalance: 0, afterBalance: 5 },
    { lines: ['变动前 ￥0 -> 变动后 ￥5', '购买商品：', '抓饭x-'] },
  ],
  [
    { type: 9, serialNo: 'S' },
    { title: '订单支付：S', typeName: '', lines: [], amount: '-0.00' },
  ],
  [{ createDatetime: '2024-05-01 10:00:00' }, { month: '2024-05' }],
  [{ createDatetimeStr: '2024/05/01 10:00:00' }, { month: '' }],
])('a member reads what a change in their wallet was for, and how much it was: %o', (record, expected) => {
  expect(readWalletRecord(record as WalletChangeRecord)).toMatchObject(expected)
})
