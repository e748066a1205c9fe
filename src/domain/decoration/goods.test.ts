import { expect, test } from 'vitest'
import type { DecoItem } from '@/types'
import { readGoods } from './goods'

const shown = (...info: object[]) => readGoods([{ type: 'tuijianshangpin', data: { info } }] as DecoItem[])

test('only recommended goods that are on sale are read, in their order', () => {
  const block = (goodsName: string, more: object = {}) => ({
    type: 'tuijianshangpin',
    data: { info: [{ goodsName, productId: 1 }] },
    ...more,
  })
  const items = [
    { type: 'lunbo' },
    block('a'),
    block('hidden', { is_show: false }),
    { type: 'tuijianshangpin' },
    block('b'),
  ]
  expect(readGoods(items as DecoItem[]).map(({ name }) => name)).toEqual(['a', 'b'])
  const states = [undefined, 0, '', 3, '3', 2].map(state => ({ state, name: String(state) }))
  expect(shown(...states).map(({ name }) => name)).toEqual(['undefined', '0', '', '3', '3'])
  expect(readGoods({ type: 'tuijianshangpin' } as never)).toEqual([])
})

test.each([
  [{ productId: 7, goodsId: 9 }, '/pagesMall/view/product/detail?productId=7&goodsId=9'],
  [{ defaultProductId: 7, goodsId: '' }, '/pagesMall/view/product/detail?productId=7'],
  [{ goodsId: 9 }, '/pagesMall/view/product/detail?goodsId=9'],
  [{ goodsName: 'a' }, ''],
])('%o leads to "%s"', (goods, url) => {
  expect(shown(goods)[0]!.url).toBe(url)
})

test('the price is the first one given', () => {
  const prices = [{ goodsPrice: 0, marketPrice: 9 }, { goodsPrice: '', productPrice: '5.5' }, { marketPrice: 9 }, {}]
  expect(shown(...prices).map(({ price }) => price)).toEqual([0, '5.5', 9, undefined])
})
