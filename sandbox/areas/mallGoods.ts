/*
 * Answers the calls around goods: lists and categories, a product's page with its choice of
 * specifications, price activities, freight and following. Page handlers go through `find`, which
 * refuses unknown goods, and build their answers from `productRecord` and `specRecords`. List
 * handlers start from `onSale`, filter, and map with `listed` before `mallPage`. Specification ids
 * are computed from the goods' id in `specRecords` and read back in `choiceOf`, so these two must
 * change together. The state kept here is `follows`, written by `followGoods` and read by
 * `getGoodsState`.
 */
import {
  addFootprint,
  bindSpreader,
  countVideoClick,
  followGoods,
  getBuyStep,
  getFreight,
  getGoodsDetails,
  getGoodsEvaluations,
  getGoodsFilters,
  getGoodsState,
  getLowerCategories,
  getMallGoods,
  getMallShops,
  getPriceActivity,
  getPriceActivityGoods,
  getProductInfo,
  getRecommendedGoods,
  getSavedAmount,
  getSearchWords,
  getTopCategories,
} from '@/api/mallApi'
import type { MallGoods, MallProduct, MallSpec, Sent } from '@/types'
import { roundMoney } from '@/utils/money'
import { answer, type Call, mallPage, on, picture, Refusal, state } from '../kit'
import { categories, categoryWithId, isWithin } from '../mall/categories'
import { shops, type Shop } from '../mall/shops'
import { findGoods, type Goods, priceOf, type Product, stock } from '../mall/stock'
import { mallMember, mallVisitor } from './mall'

const NOT_SERVED = '652702'

/**
 * The ids of the followed goods by the member's id. A member has no entry before the first call of
 * `followGoods`, so readers must expect undefined.
 */
const follows = state<Record<number, Set<number>>>(() => ({}))

function find(call: Call) {
  const found = findGoods(call.data)
  if (!found) throw new Refusal('商品不存在', 255)
  return found
}

const onSale = () => stock.filter(goods => goods.onSale)

/**
 * The prices are those of the first product, so goods without products can't be listed.
 */
function listed({ id, name, brief, pictures, products, sales, virtual, shop }: Goods): Sent<MallGoods> {
  const product = products[0]!
  return {
    goodsId: id,
    defaultProductId: product.id,
    goodsName: name,
    goodsBrief: brief,
    goodsImage: pictures[0],
    goodsPrice: priceOf(product),
    marketPrice: product.marketPrice,
    superPrice: product.superPrice,
    saleNum: sales,
    isVirtualGoods: virtual ? 2 : 1,
    storeId: shop.id,
    storeName: shop.name,
    shopType: 1,
    activityList: [],
  }
}

const PRICE_ACTIVITY = 101

/**
 * The promotion's id and type are either both set or both undefined, depending on the product's
 * activity.
 */
const productRecord = ({ least, step, pictures }: Goods, product: Product): Sent<MallProduct> => ({
  productId: product.id,
  productPrice: product.price,
  marketPrice: product.marketPrice,
  superPrice: product.superPrice,
  productStock: product.stock,
  promotionId: product.activity?.id,
  promotionType: product.activity && PRICE_ACTIVITY,
  goodsPics: pictures,
  getSpecValues: product.values.join(' '),
  minBuyNum: least,
  takeOffNum: step,
})

const [CHOSEN, FREE, NOT_TO_BE_HAD] = [1, 2, 3]

interface Choice {
  /**
   * The position of the specification in the goods' `specs`. A product's `values` follow the same
   * order, so `values[spec]` is the product's value for it.
   */
  spec: number
  value: string
}

/** The specifications with what is chosen and what still goes with that. */
const specRecords = ({ id, specs, products }: Goods, chosen: Choice[]): Sent<MallSpec>[] =>
  Object.entries(specs).map(([specName, values], spec) => {
    // The choice in this specification itself is left out, since another value would replace it.
    // Only the choices in the others limit what goes with them.
    const others = chosen.filter(choice => choice.spec !== spec)
    // A value can be had if at least one product combines it with the other choices. With products
    // red/M and blue/L and the choice red and M, blue isn't to be had, because no product is blue
    // and M.
    const isMade = (value: string) =>
      products.some(({ values }) => [...others, { spec, value }].every(choice => values[choice.spec] === choice.value))
    const isChosen = (value: string) => chosen.some(choice => choice.spec === spec && choice.value === value)
    // Ids are built from digits: goods 12 and specification 1 give 121, and the value at place 3
    // gives 12103. This holds for up to 10 specifications and 100 values each. A chosen value is
    // shown as chosen even if no product has the combination.
    return {
      specId: id * 10 + spec,
      specName,
      specValueList: Object.keys(values).map((specValue, index) => ({
        specValueId: (id * 10 + spec) * 100 + index,
        specValue,
        checkState: isChosen(specValue) ? CHOSEN : isMade(specValue) ? FREE : NOT_TO_BE_HAD,
      })),
    }
  })

function choiceOf({ id, specs }: Goods, valueIds = ''): Choice[] {
  // The names of the values are the keys of each specification, in the same order in which
  // `specRecords` numbers them.
  const names = Object.values(specs).map(Object.keys)
  return valueIds
    .split(',')
    .filter(Boolean)
    .map(valueId => {
      // Takes an id apart again: for goods 12, 12103 gives 121 - 120 = 1 as the specification and
      // 3 as the place. An id that fits nothing gets an empty value instead of an error.
      const [spec, place] = [Math.floor(Number(valueId) / 100) - id * 10, Number(valueId) % 100]
      return { spec, value: names[spec]?.[place] ?? '' }
    })
}

/**
 * A filter that isn't sent lets everything pass. Of several ids joined by commas, one that fits is
 * enough.
 */
const within = (ids: unknown, test: (id: string) => boolean) =>
  !ids || String(ids).split(',').filter(Boolean).some(test)

/**
 * The comparisons by the app's sort number. For a number without an entry `toSorted` gets
 * undefined and compares the goods as text; for plain objects that text is the same, so the order
 * of the stock remains.
 */
const sorts: Record<number, (a: Goods, b: Goods) => number> = {
  1: (a, b) => b.sales - a.sales,
  3: (a, b) => priceOf(a.products[0]!) - priceOf(b.products[0]!),
  4: (a, b) => priceOf(b.products[0]!) - priceOf(a.products[0]!),
}

on(getMallGoods, ({ data }) => {
  // The goods have to pass all the tests. Prices are judged by the first product, with both limits
  // included. An empty limit, or a highest price of 0, leaves that side open.
  const found = onSale().filter(
    ({ id, name, category, shop, products }) =>
      name.includes(data.keyword ?? '') &&
      within(data.categoryIds, outer => isWithin(category.id, outer)) &&
      within(data.goodsIds, wanted => wanted === String(id)) &&
      within(data.storeId, wanted => wanted === String(shop.id)) &&
      priceOf(products[0]!) >= Number(data.lowPrice || 0) &&
      priceOf(products[0]!) <= Number(data.highPrice || Infinity),
  )
  return mallPage(found.toSorted(sorts[data.sort]).map(listed), data)
})

on(getRecommendedGoods, ({ data }) => {
  // The fallback to an empty object allows a request that names no goods; then nothing is left
  // out.
  const { goods } = findGoods(data) ?? {}
  return mallPage(
    onSale()
      .filter(other => other !== goods)
      .map(listed),
    data,
  )
})

on(getGoodsFilters, ({ data: { categoryId } }) => ({
  categoryList: (categoryWithId(categoryId)?.children ?? []).map(({ id, name }) => ({
    categoryId: id,
    categoryName: name,
  })),
}))

on(getTopCategories, () => categories.map(({ id, name }) => ({ categoryId: id, categoryName: name })))

on(getLowerCategories, ({ data: { categoryId1 } }) =>
  (categoryWithId(categoryId1)?.children ?? []).map(second => ({
    categoryId: second.id,
    categoryName: second.name,
    children: second.children.map(({ id, name }) => ({
      categoryId: id,
      categoryName: name,
      categoryImage: picture('goods', name),
    })),
  })),
)

// Each fitting goods gives one suggestion with its full name, which is why the number of goods is
// 1.
on(getSearchWords, ({ data: { keyWord } }) =>
  onSale()
    .filter(({ name }) => name.includes(keyWord))
    .map(({ name }) => ({ wordsContent: name, searchGoodsNum: 1 })),
)

// The inner `flatMap` drops products without an activity, so goods appear once per product that
// has one, and not at all without.
on(getPriceActivityGoods, ({ data }) =>
  mallPage(
    onSale().flatMap(({ id, name, pictures, products }) =>
      products.flatMap(({ id: productId, values, price, activity }) =>
        activity
          ? [
              {
                goodsId: id,
                productId,
                goodsName: name,
                mainImage: pictures[0],
                specValues: values.join(' '),
                label: activity.label,
                originalPrice: price,
                promotionPrice: activity.price,
                stockRemain: activity.remains,
              },
            ]
          : [],
      ),
    ),
    data,
  ),
)

/**
 * A shop may have no scores; the three fields are then undefined.
 */
const scoresOf = ({ scores }: Shop) => ({
  descriptionScore: scores?.[0],
  serviceScore: scores?.[1],
  deliverScore: scores?.[2],
})

// Shows the first four goods in the order of the stock. The number of finished orders is derived
// from the followers: 200 followers give 600.
on(getMallShops, ({ data }) =>
  mallPage(
    shops.map(shop => ({
      storeId: shop.id,
      storeName: shop.name,
      storeLogoUrl: shop.logo,
      isOwnShop: shop.own ? 1 : 0,
      followNumber: shop.followers,
      orderFinishedCount: shop.followers * 3,
      shopType: 1,
      goodsListVOList: onSale()
        .filter(goods => goods.shop === shop)
        .slice(0, 4)
        .map(listed),
    })),
    data,
  ),
)

on(getGoodsDetails, call => {
  const { goods, product } = find(call)
  return {
    goodsId: goods.id,
    goodsName: goods.name,
    goodsBrief: goods.brief,
    goodsDetails: `&lt;p&gt;${goods.name}&lt;/p&gt;`,
    brandName: goods.brand,
    goodsParameterList: Object.entries(goods.parameters).map(([parameterName, parameterValue]) => ({
      parameterName,
      parameterValue,
    })),
    serviceLabels: [
      { labelName: '七天无理由', description: '签收后 7 天内，商品完好可申请退货。' },
      { labelName: '产地直发', description: '由产地仓库直接发货。' },
      { labelName: '坏果包赔', description: '签收 24 小时内拍照联系客服，坏果全赔。' },
      { labelName: '48 小时发货', description: '付款后 48 小时内发出。' },
    ],
    shopType: 1,
    defaultProduct: productRecord(goods, product),
  }
})

const shareLink = ({ origin }: Call, goods: Goods, product: Product) =>
  `${origin}/pagesMall/view/product/detail?productId=${product.id}&goodsId=${goods.id}`

/**
 * Turns a product's values into the form in which choices from the app arrive, with the position
 * as `spec`.
 */
const choicesOf = ({ values }: Product) => values.map((value, spec) => ({ spec, value }))

// The choices of the product itself are marked, so the page opens with one chosen value per
// specification. A visitor without a member is looked up under the id 0.
on(getGoodsState, call => {
  const { goods, product } = find(call)
  const { shop } = goods
  return {
    followGoods: !!follows[mallVisitor(call)?.id ?? 0]?.has(goods.id),
    sales: goods.sales,
    state: goods.onSale ? 3 : 5,
    shareLink: shareLink(call, goods, product),
    shareImage: goods.pictures[0],
    isVirtualGoods: goods.virtual ? 2 : 1,
    storeInf: {
      storeId: shop.id,
      storeName: shop.name,
      storeLogo: shop.logo,
      isOwnStore: shop.own ? 1 : 0,
      followNumber: shop.followers,
      ...scoresOf(shop),
    },
    defaultProduct: productRecord(goods, product),
    specs: specRecords(goods, choicesOf(product)),
  }
})

on(getProductInfo, call => {
  const { goods } = find(call)
  const chosen = choiceOf(goods, call.data.specValueIds)
  // A product is found only when there is a choice for every specification; comparing the lengths
  // keeps a partial choice from matching the first product that fits. With one of two chosen,
  // `defaultProduct` and `shareLink` are undefined, but `specs` still shows what goes with it.
  const product = goods.products.find(
    ({ values }) => values.length === chosen.length && chosen.every(({ spec, value }) => values[spec] === value),
  )
  // `answer` is used because the link stands beside `data` and not inside it.
  return answer({
    data: { defaultProduct: product && productRecord(goods, product), specs: specRecords(goods, chosen) },
    shareLink: product && shareLink(call, goods, product),
  })
})

on(getPriceActivity, call => {
  const { product } = find(call)
  const { activity } = product
  if (!activity) throw new Refusal('活动已结束', 255)
  return {
    activityId: activity.id,
    productId: product.id,
    promotionPrice: activity.price,
    originalPrice: product.price,
    label: activity.label,
    stockRemain: activity.remains,
    endTime: activity.until,
  }
})

// No evaluations are kept, so the page is empty and the counts are fixed.
on(getGoodsEvaluations, call => ({ commentsCount: 0, highPercent: '0%', ...mallPage([], call.data) }))

on(getBuyStep, call => {
  const { least, step } = find(call).goods
  return { minBuyNum: least, takeOffNum: step }
})

on(getFreight, call => {
  const { goods, product } = find(call)
  // The place is checked before the price, so an order large enough for free freight is refused
  // there as well.
  if (call.data.cityCode === NOT_SERVED) throw new Refusal('该地区暂不支持配送', 267)
  // Reaching the limit is enough: with `freeFrom` 99, two pieces at 49.5 make 99 and go free,
  // while one piece pays the shop's freight. A missing number counts as one piece.
  return priceOf(product) * Number(call.data.num || 1) < goods.shop.freeFrom ? goods.shop.freight : 0
})

on(followGoods, call => {
  // The app sends the id as `productIds`, so the call is rebuilt with the name that `findGoods`
  // reads.
  const { goods } = find({ ...call, data: { productId: call.data.productIds } })
  // The set is made on first use, even if that first call ends a following; deleting an id that
  // isn't there does no harm.
  const followed = (follows[mallMember(call).id] ??= new Set())
  const isCollect = String(call.data.isCollect) === 'true'
  if (isCollect) followed.add(goods.id)
  else followed.delete(goods.id)
  return answer({ msg: isCollect ? '收藏成功' : '已取消收藏' })
})

// Nothing is stored: the call only goes through `mallMember`, and `void` drops the result so that
// no member's data is sent. `bindSpreader` does the same.
on(addFootprint, call => void mallMember(call))
on(countVideoClick, () => null)
on(bindSpreader, call => void mallMember(call))

on(getSavedAmount, call => {
  // Without a `superPrice` the default makes both prices equal, so 0 is saved. With 20 and 18,
  // three pieces save 6.
  const { price, superPrice = price } = find(call).product
  return { totalAmount: roundMoney((price - superPrice) * Number(call.data.num || 1)) }
})
