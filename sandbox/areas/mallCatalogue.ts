/*
 * Answers the mall's catalogue calls: goods search, recommendations, filters, categories, search
 * words, price activities and shops. The handlers read the shared stock, shops and categories,
 * keep what fits the request, and turn goods into list records through `listed`. Long lists end in
 * `mallPage` together with the request data, so filtering and sorting have to come before it. The
 * code holds no state of its own, and it sorts copies, so the order of the stock stays as it is.
 */
import {
  getGoodsFilters,
  getLowerCategories,
  getMallGoods,
  getMallShops,
  getPriceActivityGoods,
  getRecommendedGoods,
  getSearchWords,
  getTopCategories,
} from '@/api/mallApi'
import type { MallGoods, Sent } from '@/types'
import { mallPage, on, picture } from '../kit'
import { categories, categoryWithId, isWithin, picturesOf } from '../mall/categories'
import { filtersOf, search, suggestions } from '../mall/search'
import { marksOf } from '../mall/promotions'
import { shops } from '../mall/shops'
import { findGoods, type Goods, goodsOnSale, priceOf, runningActivity } from '../mall/stock'

/**
 * Descending by sales: 120 against 80 gives 80 - 120 = -40, so the goods with 120 come first.
 */
const bestFirst = (a: Goods, b: Goods) => b.sales - a.sales

/**
 * The first product stands for the goods in a list and sets the prices, so goods need at least one
 * product. `rankId` repeats the goods' id if there is a rank, and is otherwise as empty as the
 * rank.
 */
export function listed(goods: Goods) {
  const { id, name, brief, picture, products, virtual, shop, sales, rank } = goods
  const product = products[0]!
  return {
    goodsId: id,
    defaultProductId: product.id,
    goodsName: name,
    goodsBrief: brief,
    goodsImage: picture(),
    goodsPrice: priceOf(product),
    marketPrice: product.marketPrice,
    superPrice: product.superPrice,
    saleNum: sales,
    state: 3,
    isVirtualGoods: virtual ? 2 : 1,
    storeId: shop.id,
    storeName: shop.name,
    shopType: shop.type,
    goodsRank: rank,
    rankId: rank && id,
    activityList: marksOf(goods).map(([promotionType, promotionName]) => ({ promotionType, promotionName })),
  } satisfies Sent<MallGoods>
}

/** In a search inside a shop, the names of the goods show the keyword in red. */
const marked = (name: string, keyword: string) => name.replaceAll(keyword, `<font color="red">${keyword}</font>`)

on(getMallGoods, ({ data }) => {
  const { storeId, keyword } = data
  const found = search(data).map(listed)
  const named = ({ goodsName }: (typeof found)[number]) => ({ goodsName: marked(goodsName, keyword) })
  // Marking needs a shop and a keyword. `replaceAll` with an empty keyword would match between the
  // characters and fill the name with tags.
  return mallPage(storeId && keyword ? found.map(goods => ({ ...goods, ...named(goods) })) : found, data)
})

/** On a product's page, other goods of its shop, or none if it is `virtual`. In the cart, goods of all shops. */
on(getRecommendedGoods, ({ data }) => {
  // Without a `productId` this stays undefined, which the filter below takes for the cart and so
  // drops the condition on the shop.
  const goods = data.productId ? findGoods(data).goods : undefined
  const found = goodsOnSale().filter(
    other => other !== goods && !other.virtual && (!goods || other.shop === goods.shop),
  )
  // Sorting comes before the cut, so the 41 best sellers remain. `saleNum` stands after the spread
  // to blank the value from `listed`; the count goes out as `actualSales` instead.
  return mallPage(
    (goods?.virtual ? [] : found)
      .toSorted(bestFirst)
      .slice(0, 41)
      .map(goods => ({ ...listed(goods), saleNum: undefined, actualSales: goods.sales })),
    data,
  )
})

on(getGoodsFilters, ({ data: { categoryId } }) => {
  // An unknown category counts as one without children, so it sends no `categoryList` either.
  const inner = categoryWithId(categoryId)?.children ?? []
  return {
    // A category on the lowest level sends no list, and the app goes on offering the categories beside it.
    categoryList: inner.length ? inner.map(({ id, name }) => ({ categoryId: id, categoryName: name })) : undefined,
    ...filtersOf(categoryId),
  }
})

on(getTopCategories, () =>
  categories.map(({ id, name }) => ({ categoryId: id, categoryName: name, mobileImage: picturesOf[name] })),
)

on(getLowerCategories, ({ data: { categoryId1 } }) =>
  (categoryWithId(categoryId1)?.children ?? []).map(second => ({
    categoryId: second.id,
    categoryName: second.name,
    children: second.children.map(({ id, name }) => ({
      categoryId: id,
      categoryName: name,
      categoryImage:
        goodsOnSale()
          .find(({ category }) => category.id === id)
          ?.picture() ?? picture('goods', name),
    })),
  })),
)

on(getSearchWords, ({ data: { keyWord = '' } }) => suggestions(keyWord))

on(getPriceActivityGoods, ({ data }) => {
  // The activity is looked up once per product and kept in the row, so the test and the record
  // below use the same one. Goods with three products, two of them in an activity, give two rows.
  const rows = goodsOnSale().flatMap(({ id, name, products }) =>
    products.map(product => ({ id, name, product, activity: runningActivity(product) })),
  )
  return mallPage(
    rows.flatMap(({ id, name, product, activity }) =>
      activity
        ? [
            {
              goodsId: id,
              productId: product.id,
              goodsName: name,
              mainImage: product.pictures[0],
              specValues: product.values.join(' '),
              label: activity.label,
              originalPrice: product.price,
              promotionPrice: activity.price,
              stockRemain: activity.remains,
            },
          ]
        : [],
    ),
    data,
  )
})

on(getMallShops, ({ data }) => {
  const found = shops.map(shop => ({
    shop,
    goods: goodsOnSale().filter(goods => goods.shop === shop && isWithin(goods.category.id, data.categoryId ?? '')),
  }))
  const { keyword = '', categoryId } = data
  // A shop without goods in the category drops out only if a category was asked for. The keyword
  // may fit the shop's name or the name of one of its goods, but it doesn't narrow the goods
  // shown: those are the four best sellers of the category.
  return mallPage(
    found
      .filter(({ goods }) => !categoryId || goods.length)
      .filter(({ shop, goods }) => shop.name.includes(keyword) || goods.some(({ name }) => name.includes(keyword)))
      .map(({ shop, goods }) => ({
        storeId: shop.id,
        storeName: shop.name,
        storeLogoUrl: shop.logo,
        isOwnShop: shop.own ? 1 : 0,
        followNumber: shop.followers ?? 0,
        orderFinishedCount: shop.sold,
        shopType: shop.type,
        goodsListVOList: goods.toSorted(bestFirst).slice(0, 4).map(listed),
      })),
    data,
  )
})
