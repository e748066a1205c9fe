import { expect, test } from 'vitest'
import type { DecoGoods } from '@/types'
import { listedGoods } from '.'

const read = (goods: object) => listedGoods(goods as DecoGoods)

test.each([
  [{ productId: 7, goodsId: 9 }, '/pagesMall/view/product/detail?productId=7&goodsId=9'],
  [{ defaultProductId: 7, goodsId: '' }, '/pagesMall/view/product/detail?productId=7'],
  [{ goodsId: 9 }, '/pagesMall/view/product/detail?goodsId=9'],
  [{ goodsName: 'a' }, ''],
])('%o leads to "%s"', (goods, url) => {
  expect(read(goods).url).toBe(url)
})

test('the price is the first one given', () => {
  const prices = [{ goodsPrice: 0, marketPrice: 9 }, { goodsPrice: '', productPrice: '5.5' }, { marketPrice: 9 }, {}]
  expect(prices.map(goods => read(goods).price)).toEqual([0, '5.5', 9, undefined])
})

test('a price of 0 for super members isn’t shown', () => {
  expect([0, '0.00', '35.00'].map(superPrice => read({ superPrice }).superPrice)).toEqual([
    undefined,
    undefined,
    '35.00',
  ])
})

test('the words of the search are marked in the name of the goods', () => {
  const { name, nameParts } = read({ goodsName: `<font color="red">枣</font>夹<FONT>核桃</FONT><b>` })
  expect(name).toBe('枣夹核桃<b>')
  expect(nameParts).toEqual(['', '枣', '夹', '核桃', '<b>'])
})

test('only promotions that a card can name are tags', () => {
  const activityList = [102, '104', 101, 203, 205].map(promotionType => ({ promotionType, promotionName: '惠' }))
  const colors = read({ activityList }).tags.map(({ color }) => color)
  expect(colors).toEqual(['--color_spell_main', '--color_seckill_main', '--color_main'])
})
