import { expect, it } from 'vitest'
import type { Sent, ShopCartStore } from '@/types'
import { cartLines, foodOrder, highestNumber, isOnSale, toggleLines } from '.'

const stores: Sent<ShopCartStore>[] = [
  {
    id: 1,
    internalWalletStaffPrice: true,
    goods: [
      { id: 11, number: '3', nowPrice: '6.665', originalPrice: 8, internalMemberPrice: 5.005, inventory: 0 },
      { id: 12, number: 1, nowPrice: 1.005, originalPrice: '1.2', internalMemberPrice: '0', inventory: 1, status: '0' },
      { id: 13, number: 5, nowPrice: 10, inventory: '2', status: 2 },
      { id: 14, number: 0, nowPrice: 10 },
    ],
  },
  { id: 2, goods: [{ id: 21, number: 2, nowPrice: 0.1, internalMemberPrice: 0.05, inventory: 9 }] },
  { id: 3, goods: [{ id: 31, number: 0 }] },
  { id: 4 },
]
const lines = cartLines(stores as ShopCartStore[])
const pick = (...ids: number[]) => lines.filter(({ goods }) => ids.includes(Number(goods.id)))
const ids = (list: typeof lines) => list.map(({ goods }) => goods.id)

it('lists what has a count and knows what is to be had', () => {
  expect(ids(lines)).toEqual([11, 12, 13, 21])
  expect(ids(lines.filter(isOnSale))).toEqual([11, 12, 21])
  expect(lines.map(highestNumber)).toEqual([Infinity, 1, 5, 9])
})

it.each([
  { tap: [11, 12], from: [11], gives: [11, 12] },
  { tap: [11, 12], from: [11, 12], gives: [] },
  { tap: [12], from: [11], gives: [11, 12] },
  { tap: [12], from: [11, 12], gives: [11] },
  { tap: [21], from: [11, 12], gives: [21] },
  { tap: [21], from: [11, 12], across: true, gives: [11, 12, 21] },
  { tap: [], from: [11], gives: [11] },
])('a tap on $tap while $from are ticked leaves $gives', ({ tap, from, across, gives }) => {
  expect(ids(toggleLines(pick(...from), pick(...tap), across)).sort()).toEqual(gives)
})

it.each([
  // The price of each line is multiplied first and rounded then; the rounded lines add up.
  { goods: [11, 12], internal: false, lines: [20, 1.01], sum: 21.01, listPrice: 25.2 },
  { goods: [11, 12], internal: true, lines: [15.02, 1.01], sum: 16.03, listPrice: 25.2 },
  { goods: [21], internal: true, lines: [0.2], sum: 0.2, listPrice: 0 },
  { goods: [], internal: false, lines: [], sum: 0, listPrice: 0 },
])('an order of $goods, by staff: $internal, costs $sum', ({ goods, internal, lines, sum, listPrice }) => {
  const { goodsInfo, ...order } = foodOrder(pick(...goods), internal)
  expect(goodsInfo.map(line => line.payAmount)).toEqual(lines)
  expect(order).toMatchObject({ payAmount: sum, baseAmount: sum, internalPayAmount: sum, totalAmount: listPrice })
})
