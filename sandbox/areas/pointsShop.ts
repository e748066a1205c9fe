/*
 * Answers for the points shop: goods lists and rankings, single goods, the flash sale, the nearby
 * stores and the codes that lead to them. `goodsOf` picks the goods of a shop, `listed` narrows
 * and sorts them, and `commodity` gives them the form the app expects. The flash sale is shared
 * state that is brought up to date when someone asks for it, and `endFlashSale` only shifts its
 * end. Store ids from `shopIdOf` go out with the store list and the codes and come back as
 * `shopId`.
 */
import dayjs from 'dayjs'
import {
  decrypt,
  getAppStoreSeckillCommodityList,
  getCouponCom,
  getFatherShop,
  getHomeBanner,
  getHomeClass,
  getKaufhofClass,
  getKaufhofPage,
  getMarketingClassificationCom,
  getNewCommodityList,
  getProductInfo,
  getSalesCommodityList,
  getShopList,
  homeListByActivityPage,
} from '@/api/shopApi'
import type { FlashGoods, FlashPrice, PointsGoods, PointsStore, RankedGoods, Sent } from '@/types'
import { roundMoney } from '@/utils/money'
import { action, appPage, link, printedCode } from '../control'
import { type Call, on, page, Refusal, state } from '../kit'
import { positionIn } from '../network/geometry'
import { goodsClasses, pointsStores, type PointsWares, pointsWares } from '../network/pointsGoods'
import { areas } from '../network/serviceAreas'
import type { Store } from '../network/stores'
import { saleStockOf, stockOf } from '../pointsStock'
import { timeText } from '../times'
import { distanceTo, nearestFirst } from './network'

type Data = Call['data']

const SHOP = 1001
/**
 * Its stores supply the catalogue, and it is the starting point for distances when a request has
 * no position.
 */
const centre = areas.find(({ complete }) => complete)!

/** The goods of the stores at one service area, each once. */
const catalogue = [
  ...new Map(
    pointsWares
      .filter(({ store }) => store.area === centre)
      .toReversed()
      .map(wares => [wares.record.goodsName, wares]),
  ).values(),
].toReversed()

/**
 * The offset keeps the ids of stores apart from `SHOP`: record 12 becomes 800012.
 */
const shopIdOf = ({ record }: Store) => 800_000 + Number(record.id)

/**
 * No id, or that of the shop itself, means the catalogue, where a name held by several stores
 * appears once with the first store's record. Ids are compared as text, so 800012 matches whether
 * sent as number or string. An unknown id gives an empty list.
 */
const goodsOf = (shopId: unknown): PointsWares[] =>
  Number(shopId || SHOP) === SHOP
    ? catalogue
    : pointsWares.filter(({ store }) => String(shopIdOf(store)) === String(shopId))

/**
 * Sent in place of a counted stock for goods whose `inventoryType` is 1.
 */
const UNLIMITED = 9999

function commodity({ classId, record }: PointsWares): Sent<PointsGoods> {
  const { id, goodsName, headIcon, inventoryType, nowPrice, integrate } = record
  // Lists the ways to pay: 1 for yuan, 2 for points. Goods with a price of 12.5 yuan and 300
  // points give `1,2`; a price of zero or none drops out, leaving `2`.
  const kinds = [Number(nowPrice) && 1, Number(integrate) && 2].filter(Boolean)
  return {
    id,
    name: goodsName,
    headIcon,
    classificationId: classId,
    cash: nowPrice,
    integrate: integrate ?? 0,
    integrateAndCash: record.integrateAndCash ?? null,
    cashAndIntegrate: record.cashAndIntegrate ?? null,
    quantityStock: inventoryType === 1 ? UNLIMITED : stockOf(record),
    sellingpriceStatus: kinds.join(),
    saleRules: id % 4 ? undefined : [{ promotionId: 31 }, { promotionId: 32 }],
  }
}

/**
 * Makes goods comparable that cost only points, counting 100 points as one yuan: 5000 points weigh
 * as much as 50 yuan. Sorting by price and the flash prices both build on this.
 */
const yuanOf = ({ record }: PointsWares) => Number(record.nowPrice) || Number(record.integrate) / 100
const salesOf = ({ record }: PointsWares) => Number(record.sales)

/**
 * The keys are the values of `sortType`: dearest first, cheapest first, most sold first, least
 * sold first.
 */
const orders: Record<string, (one: PointsWares, other: PointsWares) => number> = {
  1: (one, other) => yuanOf(other) - yuanOf(one),
  2: (one, other) => yuanOf(one) - yuanOf(other),
  3: (one, other) => salesOf(other) - salesOf(one),
  4: (one, other) => salesOf(one) - salesOf(other),
}

/** The price in points above which each range begins, by its number. Range 0 has all goods. */
const ranges = [0, 0, 10_000, 100_000, 500_000, Infinity]

/**
 * The lower bound is excluded and the upper included, so 10,000 points fall in range 1 and 10,001
 * in range 2. Goods without a price in points count as 0 and appear only when no range is chosen.
 * A missing number arrives as NaN and also means no range.
 */
function inRange(range: number) {
  return ({ record }: PointsWares) => {
    const price = Number(record.integrate ?? 0)
    return !range || (price > ranges[range]! && price <= ranges[range + 1]!)
  }
}

const ALL_CLASSES = '-1'

function listed(data: Data) {
  const { shopId, name = '', classId = '', sortType, integralType } = data
  const found = goodsOf(shopId)
    .filter(({ record }) => record.goodsName!.includes(name))
    .filter(wares => !classId || classId === ALL_CLASSES || String(wares.classId) === String(classId))
    .filter(inRange(Number(integralType)))
  // An unknown or missing `sortType` finds no comparison and keeps the order of the stock.
  // `toSorted` makes a copy, so the shared catalogue is never rearranged.
  const order = orders[String(sortType)]
  return page((order ? found.toSorted(order) : found).map(commodity), data)
}

on(getKaufhofPage, ({ data }) => listed(data))
on(homeListByActivityPage, ({ data }) => listed(data))
on(getMarketingClassificationCom, ({ data }) => listed(data))
// A coupon is treated as valid for the first class of goods. Without a `couponId` the class is
// empty and nothing is filtered out.
on(getCouponCom, ({ data: { couponId, ...data } }) => listed({ ...data, classId: couponId && goodsClasses[0]!.id }))

// Offers only the classes in which the shop has goods, so none of them opens an empty list.
on(getKaufhofClass, ({ data }) => {
  const held = new Set(goodsOf(data.shopId).map(({ classId }) => classId))
  return goodsClasses.filter(({ id }) => held.has(id))
})
on(getHomeClass, () => goodsClasses)
on(getHomeBanner, () => ({ background: { img: 'home/cartTopBg.png' } }))

const ranked = (wares: PointsWares): Sent<RankedGoods> => ({
  ...commodity(wares),
  icon: JSON.stringify([wares.record.img]),
})

// Takes goods with a `nowPrice` from the end of the catalogue backwards. A `limit` is needed here
// and in the sales ranking, since `slice` up to NaN returns nothing.
on(getNewCommodityList, ({ data }) =>
  catalogue
    .filter(({ record }) => record.nowPrice)
    .toReversed()
    .slice(0, Number(data.limit))
    .map(ranked),
)
// The twelfth goods gets an empty list of pictures, placed after the spread so that it wins. The
// app thus meets goods without a picture here.
on(getSalesCommodityList, ({ data }) =>
  catalogue
    .toSorted(orders[3])
    .slice(0, Number(data.limit))
    .map((wares, index) => ({ ...ranked(wares), ...(index === 11 && { icon: '[]' }) })),
)

on(getProductInfo, ({ data }) => {
  // Searches all stores rather than the catalogue, so goods of other service areas open as well.
  const found = pointsWares.find(({ record }) => String(record.id) === String(data.commodityId))
  if (!found) throw new Refusal('商品不存在')
  return commodity(found)
})

/** The flash sale under way. When it ends, the next one begins, with other goods. */
const flash = state(() => ({ round: 0, ends: dayjs().add(2, 'hour').startOf('second').valueOf() }))

const [CASH, POINTS, BOTH] = [1, 2, 3]
/** What a goods of so many yuan costs in the sale. */
const flashPrices: ((yuan: number) => Sent<FlashPrice>[])[] = [
  yuan => [
    { type: POINTS, integral: Math.round(yuan * 50) },
    { type: BOTH, balance: roundMoney(yuan / 4), integral: String(Math.round(yuan * 25)) },
  ],
  yuan => [{ type: CASH, balance: (yuan * 0.6).toFixed(2) }],
  yuan => [{ type: BOTH, balance: roundMoney(yuan * 0.4), integral: Math.round(yuan * 20) }],
  yuan => [
    { type: CASH, balance: roundMoney(yuan * 0.5) },
    { type: POINTS, integral: Math.round(yuan * 50) },
  ],
  yuan => [{ type: POINTS, integral: Math.round(yuan * 40) }],
  yuan => [{ type: CASH, balance: roundMoney(yuan * 0.7) }],
]

on(getAppStoreSeckillCommodityList, () => {
  // Catches up on all rounds that passed unasked, two hours each. If the last end was five hours
  // ago, three rounds are added and the next end lies one hour ahead.
  while (flash.ends <= Date.now()) {
    flash.round++
    flash.ends += 7_200_000
  }
  // Each round moves on by as many goods as there are price patterns, six. The remainder keeps the
  // last index inside the catalogue: with 20 goods the rounds begin at 0, 6, 12 and then 18 % 14 =
  // 4. The catalogue must hold more than six goods.
  const first = (flash.round * flashPrices.length) % (catalogue.length - flashPrices.length)
  return flashPrices.map((pricesOf, index): Sent<FlashGoods> => {
    const wares = catalogue[first + index]!
    const { record } = wares
    // The id belongs to the goods in this round, not to the goods alone: the third goods of round
    // 2 gets 7202. A new round therefore asks `saleStockOf` with new ids.
    const id = 7000 + flash.round * 100 + index
    return {
      id,
      commodityId: record.id,
      name: record.goodsName,
      icon: JSON.stringify([record.img]),
      cash: record.nowPrice,
      endTime: timeText(flash.ends),
      inventory: saleStockOf(record, id),
      priceInfo: pricesOf(yuanOf(wares)),
    }
  })
})

action('Points shop', 'endFlashSale', 'The flash sale ends in 20 seconds', ({ seconds = 20 }) => {
  // The round itself changes only with the first request for the sale after this moment.
  flash.ends = dayjs().add(seconds, 'second').startOf('second').valueOf()
  return appPage('pagesShop/home/index')
})

on(getFatherShop, () => ({
  shopId: SHOP,
  shopName: '途憩积分好物',
  cashIntegrateMode: 2,
  integrates: 100,
  maxRate: 50,
}))

const NEAR = 6

/**
 * Home names the first of these stores, and offers goods that are collected at `centre`. So the stores there come before
 * those on the other side of the road.
 */
const sorted = pointsStores.toSorted((one, other) => Number(other.area === centre) - Number(one.area === centre))
/**
 * Both sides of the road count as the same place at this site, so distance does not tell their
 * stores apart.
 */
const placeOf = ({ area }: Store) => (area.site === centre.site ? centre : area)

function shopRecord(store: Store, data: Data): Sent<PointsStore> {
  const { area, record } = store
  const distance = distanceTo(area, positionIn(data))
  // The distance is rounded to tenths and then given in hundreds, so 12.34 becomes 12300. An
  // undefined distance stays undefined.
  return {
    shopId: shopIdOf(store),
    shopName: `${record.storeName}·${area.site.name}`,
    logo: record.logo,
    distance: distance && Math.round(distance * 10) * 100,
    address: area.site.name === '三台' ? '' : `${area.record.serviceAreaName}（${area.record.rowDirection}）`,
    commodities: goodsOf(shopIdOf(store)).slice(0, 6).map(commodity),
  }
}

on(getShopList, ({ data }) => {
  const near = nearestFirst(sorted, placeOf, positionIn(data) ?? centre.position)
  // Without a page number the caller gets a plain list of the nearest six, and the name is not
  // looked at. With one, the search covers the site too, because `shopName` joins store and site.
  if (!data.page) return near.slice(0, NEAR).map(store => shopRecord(store, data))
  const found = near.map(store => shopRecord(store, data))
  return page(
    found.filter(({ shopName }) => shopName!.includes(data.shopName ?? '')),
    data,
  )
})

/** The store that the text from a printed code stands for. */
on(decrypt, ({ data }) => (/^\d+$/.test(data.page) ? JSON.stringify({ shopId: data.page }) : '<html>'))

const [first] = pointsStores.filter(({ area }) => area === centre)
const codeOf = (scene: string | number) => printedCode('pagesShop/store/index', { scene })
link('Points shop', "A store's code", codeOf(shopIdOf(first!)))
// No store can have this id, because `shopIdOf` adds 800,000 to each.
link('Points shop', 'The code of a store that is gone', codeOf(4))
// The text is not made of digits, so `decrypt` answers with something that is not JSON.
link('Points shop', 'A code that nobody can read', codeOf('worn'))
link('Points shop', 'The goods by class', appPage('pagesShop/home/list'))
link('Points shop', 'The goods for a coupon', appPage('pagesShop/product/couponList', { couponId: 31 }))
