/*
 * Serves the product page of the mall: details, specifications, prices, freight, evaluations and
 * sharing, along with the goods a member follows or has looked at. Most handlers find the goods
 * and product with `findGoods` and describe a product through `productRecord`, so its price, stock
 * and promotion read the same wherever it appears. Picking specifications goes through ids that
 * `specRecords` hands out and `choiceOf` reads back. Followed goods, footprints and spreaders are
 * kept by member id. The actions and links at the end change prices or open the page in particular
 * situations.
 */
import {
  addFootprint,
  bindSpreader,
  countVideoClick,
  followGoods,
  getBuyStep,
  getFootprints,
  getFreight,
  getGoodsDetails,
  getGoodsEvaluations,
  getGoodsState,
  getPriceActivity,
  getProductInfo,
  getSavedAmount,
} from '@/api/mallApi'
import type { MallProduct, MallSpec, Sent } from '@/types'
import { roundMoney } from '@/utils/money'
import { action, appPage, link, printedCode } from '../control'
import { answer, type Call, folder, mallPage, on, Refusal, state } from '../kit'
import { descriptionOf } from '../mall/descriptions'
import { evaluationKinds, evaluationsOf } from '../mall/evaluations'
import { freightOf } from '../mall/shops'
import {
  available,
  findGoods,
  type Goods,
  goodsNamed,
  goodsOnSale,
  isServed,
  offerOf,
  priceOf,
  type Product,
  runningActivity,
} from '../mall/stock'
import type { Member } from '../members'
import { mallMember, mallVisitor } from './mall'

/**
 * The promotion type of a running price activity.
 */
const PRICE_ACTIVITY = 101

/**
 * A running activity goes before any other offer of the goods. Without one, the offer's type is
 * used and the product's own id stands in as the promotion id; with neither, both fields stay
 * empty.
 */
function productRecord(goods: Goods, product: Product): Sent<MallProduct> {
  const { least, step } = goods
  const activity = runningActivity(product)
  const promotionType = offerOf(goods)
  return {
    productId: product.id,
    productPrice: product.price,
    marketPrice: product.marketPrice,
    superPrice: product.superPrice,
    productStock: available(product),
    promotionId: activity?.id ?? (promotionType && product.id),
    promotionType: activity ? PRICE_ACTIVITY : promotionType,
    goodsPics: product.pictures,
    getSpecValues: product.values.join(' '),
    minBuyNum: least,
    takeOffNum: step,
  }
}

/**
 * Label and explanation of each service. `getGoodsDetails` gives them to all goods except virtual
 * ones, which have no delivery or return.
 */
const services = {
  七天无理由: '签收后 7 天内，商品完好可申请退货。',
  '48 小时发货': '付款后 48 小时内发出，节假日顺延。',
  服务区自提: '下单后可选择沿途服务区自提，当天可取。',
  坏了包赔: '签收 24 小时内拍照联系客服，破损全赔。',
}

on(getGoodsDetails, ({ data, origin }) => {
  const { goods, product } = findGoods(data)
  return {
    goodsId: goods.id,
    goodsName: goods.name,
    goodsBrief: goods.brief,
    ...descriptionOf(goods, origin),
    brandName: goods.brand,
    goodsParameterList: Object.entries(goods.parameters).map(([parameterName, parameterValue]) => ({
      parameterName,
      parameterValue,
    })),
    serviceLabels: goods.virtual
      ? []
      : Object.entries(services).map(([labelName, description]) => ({ labelName, description })),
    shopType: goods.shop.type,
    defaultProduct: productRecord(goods, product),
  }
})

/** The link that the mall offers for sharing a product. In it, `u` is the member who shares it. */
function shareLink(call: Call, goods: Goods, product: Product): string {
  // Someone without a member still gets a link, only without `u`.
  const member = mallVisitor(call)
  const query = `productId=${product.id}&goodsId=${goods.id}${member ? `&u=${member.id}` : ''}`
  return `${call.origin}/pagesMall/view/product/detail?${query}`
}

// Redirects a shared link to a product, or the link in a poster's code, to the page in the app.
folder('/pagesMall/', (page, { data }) => ({
  type: 'text/plain',
  body: '',
  location: `/#/pagesMall/${page}?${new URLSearchParams(data)}`,
}))

/**
 * The states of a value on the page: chosen, possible with the rest of the choice, or not
 * available with it.
 */
const [CHOSEN, FREE, NOT_TO_BE_HAD] = [1, 2, 3]

/** The chosen value of each specification, or `undefined` where none is chosen. */
type Choice = (string | undefined)[]

/** All specifications with their values: which ones are chosen, and which others exist together with the choice. */
const specRecords = ({ id, specs, pictured, picture, products }: Goods, chosen: Choice): Sent<MallSpec>[] =>
  Object.entries(specs).map(([specName, values], place) => {
    // Puts the value in its own place, keeps the other chosen values and looks for a product with
    // exactly that combination. If red and M are chosen, L is free only when there is a red L. A
    // specification without a choice accepts whatever the product has.
    const goesWithTheRest = (value: string) =>
      products.some(({ values }) =>
        values.every((own, other) => own === (other === place ? value : (chosen[other] ?? own))),
      )
    // The ids are worked out from places: for goods 12, the second specification is 121 and its
    // third value 12102. `choiceOf` repeats the sum, so a change here must be made there too. The
    // order of `specs` and of their values must stay the same between calls.
    return {
      specId: id * 10 + place,
      specName,
      specValueList: Object.keys(values).map((specValue, index) => ({
        specValueId: (id * 10 + place) * 100 + index,
        specValue,
        image: specName === pictured ? picture(specValue) : undefined,
        checkState: specValue === chosen[place] ? CHOSEN : goesWithTheRest(specValue) ? FREE : NOT_TO_BE_HAD,
      })),
    }
  })

function choiceOf({ id, specs }: Goods, valueIds: unknown): Choice {
  // For goods 12, '12001,12102' means the second value of the first specification and the third of
  // the second. A specification with no id in the list stays `undefined`, and so do all of them
  // when no ids are sent.
  const ids = String(valueIds ?? '').split(',')
  return Object.values(specs).map((values, place) =>
    Object.keys(values).find((_, index) => ids.includes(String((id * 10 + place) * 100 + index))),
  )
}

on(getGoodsState, call => {
  const { goods, product } = findGoods(call.data)
  const { shop } = goods
  // Goes into the answer as `defaultProduct` if the product has specification values; otherwise
  // its fields are spread into the answer itself.
  const record = productRecord(goods, product)
  // `followed` is declared further down, which works because it is read only when a call comes in.
  // It is read directly and not through `followedBy`, so a mere look creates no set, and somebody
  // without a member gets `false`.
  return {
    followGoods: !!followed[mallVisitor(call)?.id ?? 0]?.has(goods.id),
    sales: goods.sales,
    state: goods.offShelf ? 5 : 3,
    shareLink: shareLink(call, goods, product),
    shareImage: goods.picture(),
    isVirtualGoods: goods.virtual ? 2 : 1,
    storeInf: {
      storeId: shop.id,
      storeName: shop.name,
      storeLogo: shop.logo,
      isOwnStore: shop.own ? 1 : 0,
      followNumber: shop.followers,
      descriptionScore: shop.scores?.[0],
      serviceScore: shop.scores?.[1],
      deliverScore: shop.scores?.[2],
    },
    specs: specRecords(goods, product.values),
    ...(product.values.length ? { defaultProduct: record } : record),
  }
})

on(getProductInfo, call => {
  const { goods } = findGoods(call.data)
  const chosen = choiceOf(goods, call.data.specValueIds)
  // An incomplete choice matches no product. The answer then has neither product nor share link,
  // but still the specifications, so the page can show what remains possible. Goods without
  // specifications match at once, as there is nothing to compare.
  const product = goods.products.find(({ values }) => values.every((value, place) => value === chosen[place]))
  return answer({
    data: { defaultProduct: product && productRecord(goods, product), specs: specRecords(goods, chosen) },
    shareLink: product && shareLink(call, goods, product),
  })
})

on(getPriceActivity, ({ data }) => {
  const { product } = findGoods(data)
  // The activity may end while the page is open, so it is looked up afresh and its end is a
  // refusal of its own.
  const activity = runningActivity(product)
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

on(getGoodsEvaluations, ({ data }) => {
  const all = evaluationsOf(findGoods(data).goods)
  // Counts the evaluations of one kind. Seven high ones out of nine make 78%; with no evaluations
  // the percentage is 0% and there is no division by zero. An unknown `type` lists them all.
  const count = (kind: string) => all.filter(evaluationKinds[kind]!).length
  return {
    commentsCount: all.length,
    highPercent: `${all.length && Math.round((count('high') / all.length) * 100)}%`,
    hasPicCount: count('hasPic'),
    highCount: count('high'),
    middleCount: count('middle'),
    lowCount: count('low'),
    ...mallPage(all.filter(evaluationKinds[data.type] ?? (() => true)), data),
  }
})

on(getBuyStep, ({ data }) => {
  const { least, step } = findGoods(data).goods
  return { minBuyNum: least, takeOffNum: step }
})

// City and number are taken out first, so that only the rest goes to `findGoods`.
on(getFreight, ({ data: { cityCode, num, ...data } }) => {
  const { goods, product } = findGoods(data)
  // The area is checked before anything else, so it can refuse virtual goods too; otherwise they
  // cost no freight. An absent number counts as one piece.
  if (!isServed(goods, cityCode)) throw new Refusal('该地区暂不支持配送', 267)
  return goods.virtual ? 0 : freightOf(goods.shop, priceOf(product) * Number(num || 1), cityCode)
})

on(getSavedAmount, ({ data }) => {
  const { product } = findGoods(data)
  // Without a `superPrice` the ordinary price takes its place. With a current price of 30 and a
  // `superPrice` of 26, two pieces save 8; if the current price is already below 26, the saving is
  // 0 and not negative.
  const { superPrice = product.price } = product
  return { totalAmount: roundMoney(Math.max(0, priceOf(product) - superPrice) * Number(data.num || 1)) }
})

/** The goods that each member has marked, and those they have looked at, the last one first. */
const followed = state<Record<number, Set<number>>>(() => ({}))
/**
 * Creates the set on first use and keeps it, so whoever changes the result changes what the member
 * follows.
 */
export const followedBy = ({ id }: Member) => (followed[id] ??= new Set())
/**
 * Member 1 starts with all the goods on sale, so the list isn't empty at first.
 */
const footprints = state<Record<number, number[]>>(() => ({ 1: goodsOnSale().map(({ id }) => id) }))
/** For each member, the id of the one whose shared link has first brought them to the mall. */
const spreaders = state<Record<number, number>>(() => ({}))

on(followGoods, call => {
  const marked = followedBy(mallMember(call))
  const { goods } = findGoods({ productId: call.data.productIds })
  // Compared as text, so that both `true` and 'true' mean following.
  const isCollect = String(call.data.isCollect) === 'true'
  if (isCollect) marked.add(goods.id)
  else marked.delete(goods.id)
  return answer({ msg: isCollect ? '收藏成功' : '已取消收藏' })
})

on(addFootprint, call => {
  const { id } = mallMember(call)
  const { goods } = findGoods(call.data)
  // Each goods id is kept once, the latest first: looking at 7 again turns 9, 7, 3 into 7, 9, 3.
  footprints[id] = [goods.id, ...(footprints[id] ?? []).filter(other => other !== goods.id)]
})

on(getFootprints, call => {
  // Only ids are stored, so names and prices are those of today and not of the day of the visit.
  const seen = (footprints[mallMember(call).id] ?? []).map(goodsId => findGoods({ goodsId }).goods)
  const { storeId } = call.data
  return mallPage(
    seen
      .filter(({ shop }) => !storeId || String(shop.id) === storeId)
      .map(({ id, name, picture, products: [product] }) => ({
        ...{ goodsId: id, productId: product!.id, goodsImage: picture(), goodsName: name },
        productPrice: priceOf(product!),
      })),
    call.data,
  )
})

on(countVideoClick, () => null)

on(bindSpreader, call => {
  const { id } = mallMember(call)
  const spreader = Number(call.data.spreaderMemberId)
  // The first spreader stays, whatever links are opened later, and members can't be their own.
  if (spreader !== id) spreaders[id] ??= spreader
})

const ACTIVITY = '若羌灰枣'
const DEARER = '玻璃水2L'

// Ends the activity on each product of the goods that has one; the others are passed over.
action('Mall', 'endPriceActivity', `End the price activity of ${ACTIVITY}`, ({ name = ACTIVITY }) => {
  for (const { activity } of goodsNamed(name).products) if (activity) activity.over = true
})
// Raises every product of the goods. The amount is rounded after the addition, so that no stray
// fractions build up.
action('Mall', 'changeMallPrice', `Make ${DEARER} dearer by ￥2`, ({ name = DEARER, by = 2 }) => {
  for (const product of goodsNamed(name).products) product.price = roundMoney(product.price + by)
})

const detail = 'pagesMall/view/product/detail'
/**
 * The id of the first product of the goods, which the links below use.
 */
const product = (name: string) => goodsNamed(name).products[0]!.id

// The scene is a single value, so the ids of product and goods and the 2 are joined by commas and
// encoded.
link(
  'Mall',
  'Printed code of a product',
  printedCode(detail, { scene: encodeURIComponent([product('精河枸杞'), goodsNamed('精河枸杞').id, 2].join()) }),
)
link('Mall', "A product's poster", `/pagesMall/view/product/detail?productId=${product('车载保温杯')}&u=2`)
link('Mall', 'Off the shelf', appPage(detail, { productId: product('昭苏蜂蜜') }))
