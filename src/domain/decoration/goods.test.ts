/*
 * Checks which recommended goods are read from a page's decoration, and how goods with several
 * promotions are merged.
 */
import { expect, test } from 'vitest'
import type { DecoGoods, Sent } from '@/types'
import { goodsOf, promotedGoodsOf, readGoods } from './goods'
import { readDecoration } from './read'

const read = (items: unknown) => readGoods(readDecoration(JSON.stringify(items))).map(({ name }) => name)
const block = (info: unknown, more: object = {}) => ({ type: 'tuijianshangpin', data: { info }, ...more })

test('the mall recommends only goods that are on sale', () => {
  // Sections with `is_show` false or 0 are left out, but one without the field counts. Empty or
  // malformed entries are skipped without an error.
  const items = [
    { type: 'lunbo' },
    block([{ goodsName: 'a' }], { is_show: 1 }),
    block([{ goodsName: 'hidden' }], { is_show: false }),
    block([{ goodsName: 'hidden' }], { is_show: 0 }),
    null,
    block('none'),
    { type: 'tuijianshangpin' },
    block([null, { goodsName: 'b', state: null }]),
  ]
  expect(read(items)).toEqual(['a', 'b'])
  // Of these states only 2 hides the goods; a missing or empty state doesn't.
  const states = [undefined, 0, '', 3, '3', 2].map(state => ({ state, name: String(state) }))
  expect(read([block(states)])).toEqual(['undefined', '0', '', '3', '3'])
  expect([read({ type: 'tuijianshangpin' }), read('')]).toEqual([[], []])
})

test('recommended goods with several promotions show only once, at the lowest price', () => {
  const goods = { goodsId: 1, goodsPrice: 30, isPromotion: true }
  // The two entries with `goodsId` 1 merge at 15, the lower of 19.9 and 15. The third has no
  // promotion price and stays at 30.
  const info = [
    { ...goods, promotionPrice: 19.9 },
    { ...goods, promotionPrice: 15 },
    { ...goods, goodsId: 2 },
  ] as Sent<DecoGoods[]> as DecoGoods[]
  expect(goodsOf(info).map(({ price }) => price)).toEqual([30, 30, 30])
  expect(promotedGoodsOf(info).map(({ price, priceFrom }) => [price, priceFrom])).toEqual([
    [15, true],
    [30, false],
  ])
})
