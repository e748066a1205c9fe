/*
 * Arranges the goods that a store has on sale into the categories of its menu. The store with the
 * long menu follows the plan in `feast`, the others are sorted by words in the names of their
 * goods. What no category takes ends up in a last one, and empty categories are dropped.
 */
import type { MenuCategory, Sent } from '@/types'
import { FEAST, feast } from './feast'
import type { Store } from './stores'

/**
 * The order decides, since the first pattern that matches wins: 牛肉拌面 fits the first and the third
 * kind and lands in 招牌推荐.
 */
const kinds: [string, RegExp][] = [
  ['招牌推荐', /大盘鸡|拌面|抓饭|奶茶|烤肉/],
  ['超值套餐', /套餐/],
  ['主食热菜', /面|饭|鸡|肉|汤|炒/],
  ['小吃凉菜', /凉|拌|包子|塔子|粽|粉|馕/],
  ['饮品', /奶|汁|水|卡瓦斯|饮料|茶|咖啡|可乐/],
]

/** What a store offers, by category. At the store with the long menu, a dish may stand in two. */
export function menuOf({ record: { storeName, goodsList = [] } }: Store): Sent<MenuCategory>[] {
  // A missing `status` counts as on sale, as 0 and '0' do, because `Number(undefined)` is NaN.
  const goods = goodsList.filter(({ status }) => !Number(status))
  const named = (test: (name: string) => boolean) => goods.filter(({ goodsName = '' }) => test(goodsName))
  const categories =
    storeName === FEAST
      ? feast.map(({ menuName, isMust, goods }) => {
          const names = new Set(goods.map(({ name }) => name))
          const alsoHere = menuName === '大院招牌' ? ['红烧羊肉', '烤全羊'] : []
          return { menuName, isMust, goodsList: named(name => names.has(name) || alsoHere.includes(name)) }
        })
      : kinds.map(([menuName]) => ({
          menuName,
          isMust: 0,
          goodsList: named(name => kinds.find(([, words]) => words.test(name))?.[0] === menuName),
        }))
  // Compares the objects themselves, which works because `named` filters `goods` without copying
  // them.
  const others = goods.filter(one => !categories.some(({ goodsList }) => goodsList.includes(one)))
  // Numbering comes after the filter, so the ids run from 1 without gaps.
  return [...categories, { menuName: '其他', isMust: 0, goodsList: others }]
    .filter(({ goodsList }) => goodsList.length)
    .map((category, index) => ({ id: index + 1, ...category }))
}
