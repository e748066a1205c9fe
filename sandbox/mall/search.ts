import type { Call } from '../kit'
import { allCategories, isWithin } from './categories'
import { type Goods, goodsOnSale, priceOf, stock } from './stock'

const unique = <T>(list: (T | undefined)[]) => [...new Set(list.filter(item => item !== undefined))]

const brands = unique(stock.map(({ brand }) => brand))

/** The parameters by which members can filter goods. */
const searchable = ['产地', '包装', '适用', '质保', '等级']
const attributesOf = ({ parameters }: Goods) =>
  searchable.filter(name => name in parameters).map(name => `${name}:${parameters[name]}`)
const attributes = unique(stock.flatMap(attributesOf))

const idIn = (list: string[], item: string) => list.indexOf(item) + 1

const listOf = (ids: unknown): string[] =>
  String(ids ?? '')
    .split(',')
    .filter(Boolean)

/** Words that find the goods of several categories, though no category has this name. */
const collections: Record<string, string[]> = {
  日用百货: ['玻璃水', '清洁用品', '矿泉水', '自热饭', '泡面', '手机支架', '毛巾', '数据线', '香薰收纳'],
}

const textOf = ({ name, brief, brand, category }: Goods) => {
  const outer = allCategories.filter(({ id }) => isWithin(category.id, id)).map(({ name }) => name)
  const collected = Object.keys(collections).filter(word => collections[word]!.includes(category.name))
  return [name, brief, brand, ...outer, ...collected].join(' ').toLowerCase()
}

const firstPrice = ({ products }: Goods) => priceOf(products[0]!)

const sorts: Record<number, (a: Goods, b: Goods) => number> = {
  1: (a, b) => b.sales - a.sales,
  3: (a, b) => firstPrice(a) - firstPrice(b),
  4: (a, b) => firstPrice(b) - firstPrice(a),
  5: (a, b) => b.evaluations - a.evaluations,
}

/** Whether one of the ids fits. If none are given, everything does. */
const isOneOf = (ids: unknown, fits: (id: string) => boolean) => !listOf(ids).length || listOf(ids).some(fits)

/** Whether the goods have, for each chosen attribute, one of the chosen values. */
function hasAttributes(goods: Goods, ids: unknown) {
  const chosen = listOf(ids).map(id => attributes[Number(id) - 1] ?? '')
  const names = unique(chosen.map(attribute => attribute.split(':')[0]))
  const own = attributesOf(goods)
  return names.every(name => chosen.some(attribute => attribute.startsWith(`${name}:`) && own.includes(attribute)))
}

/** The goods that the app's query finds. */
export function search(query: Call['data']): Goods[] {
  const words = String(query.keyword ?? '')
    .toLowerCase()
    .split(/\s+/)
  return goodsOnSale()
    .filter(
      goods =>
        words.every(word => textOf(goods).includes(word)) &&
        isOneOf(query.categoryIds, id => isWithin(goods.category.id, id)) &&
        isOneOf(query.storeInnerLabelId, id => isWithin(goods.category.id, id)) &&
        isOneOf(query.goodsIds, id => id === String(goods.id)) &&
        isOneOf(query.storeId, id => id === String(goods.shop.id)) &&
        isOneOf(query.brandIds, id => id === String(idIn(brands, goods.brand ?? ''))) &&
        hasAttributes(goods, query.attributeInfo) &&
        firstPrice(goods) >= Number(query.lowPrice || 0) &&
        firstPrice(goods) <= Number(query.highPrice || Infinity),
    )
    .toSorted(sorts[query.sort] ?? (() => 0))
}

/** The brands and attributes that the goods of a category have. */
export function filtersOf(categoryIds: unknown) {
  const found = search({ categoryIds })
  const values = unique(found.flatMap(attributesOf)).map(attribute => attribute.split(':') as [string, string])
  return {
    brandList: unique(found.map(({ brand }) => brand)).map(brandName => ({
      brandId: idIn(brands, brandName),
      brandName,
    })),
    attributeList: unique(values.map(([name]) => name)).map(attributeName => ({
      attributeName,
      attributeValueList: values
        .filter(([name]) => name === attributeName)
        .map(([name, attributeValue]) => ({ attributeValue, valueId: idIn(attributes, `${name}:${attributeValue}`) })),
    })),
  }
}

/** The words that the search can suggest. Names of goods are without the size of the pack. */
const words = unique([
  ...allCategories.map(({ name }) => name),
  ...stock.map(({ name }) => name.split(' ')[0]!),
  ...brands,
]).filter(word => /^[^<]{2,12}$/.test(word))

/** Suggestions for what the member has typed so far, with how many goods each of them finds. */
export const suggestions = (typed: string) =>
  words
    .filter(word => word.toLowerCase().includes(typed.trim().toLowerCase()))
    .map(word => ({ wordsContent: word, searchGoodsNum: search({ keyword: word }).length }))
    .filter(({ searchGoodsNum }) => searchGoodsNum)
    .slice(0, 10)
