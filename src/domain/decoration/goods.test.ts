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
