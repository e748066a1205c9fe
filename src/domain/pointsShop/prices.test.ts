/*
 * Checks how the points shop prices goods for a member: the mixed price from `withMixedPrice`, the
 * way to pay offered first, and whether the points suffice beside the rest of the cart. The ways
 * to pay appear as numbers: 1 for points, 3 for yuan.
 */
import { expect, it } from 'vitest'
import type { PointsGoods, PointsShop, Sent } from '@/types'
import { canAfford, payWays, shopLine, usualWay, withMixedPrice } from '.'

const read = <T>(sent: Sent<T>) => sent as T
/**
 * By default, 100 points are worth 1 yuan and a member can use 50% of their free points.
 */
const shop = (changes: Sent<PointsShop> = {}) =>
  read<PointsShop>({ cashIntegrateMode: 2, integrates: 100, maxRate: '50', ...changes })
const goods = (integrate: number, cash: number, more: Sent<PointsGoods> = {}) =>
  read<PointsGoods>({ id: 1, integrate, cash, sellingpriceStatus: '1,2', ...more })

// Second row: 50% of 1340 points is 670, worth 6.70 yuan, which leaves 8.30 of 15. Nulls mean that
// no mixed price is offered, for instance when the points alone would cover the yuan price. The
// last two rows keep the prices that were sent, as the goods aren't sold for yuan or the shop has
// another mode.
it.each([
  [goods(1680, 16.8), 2680, shop(), 1340, 3.4],
  [goods(1500, 15), 1340, shop(), 670, 8.3],
  // In a mixed price, the points may equal the goods' price in points alone, but not exceed it.
  [goods(400, 20), 800, shop(), 400, 16],
  [goods(300, 20), 800, shop(), null, null],
  [goods(1500, 3.2), 200, shop(), 100, 2.2],
  [goods(9000, 20), 2, shop({ integrates: 3 }), 1, 19.67],
  [goods(12_000, 20), 10_000, shop({ maxRate: 100 }), null, null],
  [goods(1500, 20), 800, shop({ integrates: 0 }), null, null],
  [goods(1500, 20), 0, shop(), null, null],
  [goods(1500, 20, { sellingpriceStatus: '2', integrateAndCash: 7 }), 800, shop(), 7, undefined],
  [goods(1500, 20, { integrateAndCash: 7, cashAndIntegrate: 9 }), 800, shop({ cashIntegrateMode: 1 }), 7, 9],
])(
  'the points shop offers a price in points and money that the member can afford: %o with %i points',
  (goods, free, shop, points, yuan) => {
    const { integrateAndCash, cashAndIntegrate } = withMixedPrice(goods, shop, free)
    expect([integrateAndCash, cashAndIntegrate]).toEqual([points, yuan])
  },
)

// The points matter only if the goods are sold both ways: 500 points just reach the price of 500.
// With a single kind, that kind is taken even with 0 points.
it.each([
  ['1,2', 500, 1],
  ['1,2', 499, 3],
  ['2', 0, 1],
  ['1', 900, 3],
  ['', 900, 3],
])(
  'a member is first offered the way to pay that suits their points: sold for "%s", %i points, way %i',
  (sellingpriceStatus, points, way) => {
    expect(usualWay(goods(500, 5, { sellingpriceStatus }), points)).toBe(way)
  },
)

it('a member can choose only ways to pay for which the goods have a price', () => {
  // Way 3 is wanted, but a yuan price of 0 counts as none, so the line falls back to points.
  const line = shopLine(goods(500, 0), 3)
  expect([payWays(line.goods), line.payType]).toEqual([[1], 1])
})

it('a member can’t spend points that other goods in the cart need', () => {
  const other = shopLine(goods(300, 0), 1)
  const line = (number: number, price: number) => shopLine(goods(price, 0, { id: 2 }), 1, number)
  // The other goods take 300 of 1000 points and leave 700: 3 × 250 = 750 is too much, 3 × 233 =
  // 699 fits.
  expect([canAfford(line(3, 250), [other], 1000), canAfford(line(3, 233), [other], 1000)]).toEqual([false, true])
})
