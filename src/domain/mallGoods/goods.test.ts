/*
 * Checks how `listedGoods` brings product records with differing fields into the one shape that
 * cards show: address, price, name and tags.
 */
import { expect, test } from 'vitest'
import type { DecoGoods } from '@/types'
import { listedGoods } from '.'

const read = (goods: object) => listedGoods(goods as DecoGoods)

test.each([
  [{ productId: 7, goodsId: 9 }, '/pagesMall/view/product/detail?productId=7&goodsId=9'],
  [{ defaultProductId: 7, goodsId: '' }, '/pagesMall/view/product/detail?productId=7'],
  [{ goodsId: 9 }, '/pagesMall/view/product/detail?goodsId=9'],
  [{ goodsName: 'a' }, ''],
])('a tap on a product opens its page: %o leads to "%s"', (goods, url) => {
  expect(read(goods).url).toBe(url)
})

test('a product shows the first price that the mall gives for it', () => {
  // A goods or product price above 0 comes first. Failing that, the first value given counts, so
  // the first record shows 0 and not its market price of 9.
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

test('the words that a member has searched for stand out in the names of products', () => {
  // Splitting at a captured group puts the marked words at odd indexes. The name starts with a
  // mark, hence the empty first piece. `<b>` is no font tag and stays as text.
  const { name, nameParts } = read({ goodsName: `<font color="red">枣</font>夹<FONT>核桃</FONT><b>` })
  expect(name).toBe('枣夹核桃<b>')
  expect(nameParts).toEqual(['', '枣', '夹', '核桃', '<b>'])
})

test('a product shows tags only for kinds of promotion that the app knows', () => {
  // 101 and 205 give no tag: neither has a colour of its own, and the range for the general colour
  // ends at 204.
  const activityList = [102, '104', 101, 203, 205].map(promotionType => ({ promotionType, promotionName: '惠' }))
  const colors = read({ activityList }).tags.map(({ color }) => color)
  expect(colors).toEqual(['--color_spell_main', '--color_seckill_main', '--color_main'])
})
