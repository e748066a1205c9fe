/*
 * Sells and gives away packages of coupons: it lists them, takes orders, and hands out the coupons
 * once an order is paid. An order is checked against stock, limit and points when it is placed,
 * but points and stock are not touched until `whenPaid.couponPackage` runs. Payment by member card
 * is made within the request, while the other way returns the data for a payment that the app then
 * asks about. How many packages a member has is not stored but counted from the shared orders. A
 * list of energy stations with distances is served as well.
 */
import {
  clickCouponBag,
  getCouponBag,
  getCouponBagDetail,
  getStationPage,
  getUserCarrBalance,
  getUserCouponBagOrder,
  userCardPayCouponBag,
} from '@/api/appApi'
import { getCouponBgeOrderPayStatus } from '@/api/merchantApi'
import type { CouponPackage, PackageCoupon, PackagePrice, Sent } from '@/types'
import {
  FUEL,
  fuelCoupon,
  GENERAL,
  giftCoupon,
  type HeldCoupon,
  MORE,
  OFF,
  RECHARGE,
  rechargeCoupon,
  rule,
} from '../couponKinds'
import { addCoupon, DAY } from '../coupons'
import { answer, type Call, on, picture, Refusal, state } from '../kit'
import { card } from '../memberCard'
import { member, type Member, memberOfToken } from '../members'
import { kilometres, positionIn } from '../network/geometry'
import { energyStations } from '../network/energyStations'
import { addOrder, isBought, orderOf, orders, payFrom, payRequest, whenPaid } from '../orders'
import { points } from '../points'
import { inDays } from '../times'

/**
 * `bag` is what the app gets to see, and its `surplus` is also the live stock that a paid order
 * lowers. Empty `prices` mean that the package is free.
 */
interface Package {
  bag: Sent<CouponPackage> & { id: number; name: string; surplus: number; inventory: number }
  prices: (Sent<PackagePrice> & { priceType: number; money: number; integral: number })[]
  coupons: typeof coupons
  /** How many of these packages a member may get. */
  limit: number
}

const [MONEY, POINTS, BOTH] = [1, 2, 3]

/**
 * The side that a price doesn't use is 0, not missing, so `order` can multiply both without
 * looking at the type.
 */
const money = (yuan: number) => ({ id: 1, priceType: MONEY, money: yuan, integral: 0 })
const inPoints = (integral: number) => ({ id: 2, priceType: POINTS, money: 0, integral })
const both = (yuan: number, integral: number) => ({ id: 3, priceType: BOTH, money: yuan, integral })

const coupons: (Partial<HeldCoupon> & { couponNum: number })[] = [
  { ...fuelCoupon(200, 10), name: '加油满减券', use_time: 30 * DAY, couponNum: 2 },
  {
    pattern: GENERAL,
    name: '全场通用券',
    rules: [rule(OFF, 100, 5, { pattern: FUEL }), rule(MORE, 500, 20, { pattern: RECHARGE })],
    useStartTime: inDays(-90),
    useEndTime: inDays(270),
    couponNum: 1,
  },
  { ...giftCoupon('途憩保温杯'), name: '途憩保温杯', use_time: String(7 * DAY), couponNum: 1 },
  { ...rechargeCoupon(1000, 50), use_time: 7 * DAY, couponNum: 1 },
]

/**
 * Translates a held coupon's fields into those of a package's coupon. One with `use_time` runs
 * from the day it is received and gets `usetype` 2; one with fixed dates gets 1, and the dates are
 * cut to the day, as in 2030-01-31.
 */
const shown = ({
  name,
  pattern,
  rules,
  use_time,
  couponNum,
  ...coupon
}: (typeof coupons)[number]): Sent<PackageCoupon> => ({
  patten: pattern,
  couponName: name,
  rule: rules,
  usetype: use_time ? 2 : 1,
  useTime: use_time,
  useStartTime: coupon.useStartTime?.slice(0, 10),
  useEndTime: coupon.useEndTime?.slice(0, 10),
  num: use_time ? couponNum : String(couponNum),
})

interface Plan {
  name: string
  prices?: Package['prices']
  more?: Sent<CouponPackage>
  limit?: number
}

/**
 * Lists just what differs from the usual package. `more` is spread over the finished bag, so it
 * can replace computed values such as `surplus`.
 */
const plans: Plan[] = [
  { name: '新会员见面礼券包', limit: 1 },
  { name: '冬季暖心餐饮券包', more: { surplus: 0 } },
  { name: '加油省心券包', prices: [money(9.9), inPoints(500), both(4.9, 200)], limit: 5 },
  { name: '货车司机专享满减券包（含加油、餐饮、洗车）', prices: [money(29.9), both(19.9, 500)] },
  { name: '积分兑好礼券包', prices: [inPoints(300)] },
  { name: '微信专享券包', prices: [money(1)], more: { payName: '2', isRecommend: 2 } },
  { name: '春节返乡券包', prices: [money(19.9)], more: { surplus: 100, startTime: inDays(30) } },
  { name: '国庆出行券包', prices: [money(19.9)], more: { endTime: inDays(-30) } },
]

/**
 * Stock and contents vary with the index: the first package has 29 left, the fourth (29 + 51) %
 * 100 = 80. Packages at odd indexes go without the first kind of coupon. The ids start at 1 and
 * follow the order of `plans`, so a new plan belongs at the end if the existing ids are to stay.
 */
const packages = state<Package[]>(() =>
  plans.map(({ name, prices = [], more, limit = 9 }, index) => ({
    bag: {
      id: index + 1,
      name,
      image: picture('banner', name),
      getType: prices.length ? 2 : 1,
      isSurplus: index === 3 ? 2 : 1,
      inventory: 100,
      surplus: (29 + index * 17) % 100,
      payName: '1,2',
      userLimit: limit,
      startTime: inDays(-90),
      endTime: inDays(270),
      ...more,
    } as Package['bag'],
    prices,
    coupons: coupons.slice(index % 2),
    limit,
  })),
)

const bought = (owner: Member) => orders.filter(order => order.kind === 'couponPackage' && order.owner === owner)
/**
 * Counts packages, not orders: a paid order for 3 adds 3. Orders in any state other than paid
 * don't use up the limit.
 */
const countOf = (owner: Member, { bag }: Package) =>
  bought(owner)
    .filter(({ state, details }) => state === 'paid' && (details as { bag?: number }).bag === bag.id)
    .reduce((sum, { details }) => sum + ((details as { number?: number }).number ?? 1), 0)

/** 1 if the member has reached the limit for this package, 2 if not. Visitors without a login get 2. */
function limitStatus({ headers }: Call, found: Package) {
  const owner = memberOfToken(headers.token)
  return owner && countOf(owner, found) >= found.limit ? 1 : 2
}

/**
 * Compared as text, because the id in a request may be a number or a string.
 */
const packageOf = ({ data }: Call) => {
  const found = packages.find(({ bag }) => String(bag.id) === String(data.id))
  if (!found) throw new Refusal('券包不存在')
  return found
}

// `num` adds up the single coupons, 2 + 1 + 1 + 1 = 5 for the first package. `jindu` is the share
// still left, in percent.
on(getCouponBag, call =>
  packages.map(found => ({
    ...found.bag,
    num: found.coupons.reduce((sum, { couponNum }) => sum + couponNum, 0),
    jindu: Math.round((found.bag.surplus / found.bag.inventory) * 100),
    priceList: found.prices,
    limitStatus: limitStatus(call, found),
  })),
)

on(getCouponBagDetail, call => {
  const found = packageOf(call)
  const status = limitStatus(call, found)
  // The popup in which a package is bought shows `inventory` as what is left.
  const bag = { ...found.bag, inventory: found.bag.surplus }
  return { bag, couponBagDetail: found.coupons.map(shown), priceList: found.prices, limitStatus: status }
})

on(getUserCarrBalance, call => {
  const owner = member(call)
  return answer({ balance: card.balance(owner).toFixed(2), integral: points.balance(owner) })
})

/** Orders a package, unless it is sold out, or the member has reached the limit or lacks the points. */
function order(call: Call) {
  const owner = member(call)
  const found = packageOf(call)
  const number = Number(call.data.number) || 1
  // An unknown or missing price type falls back to the first price. A free package has none, so
  // `price` is undefined and both sums below become 0.
  const price = found.prices.find(({ priceType }) => priceType === Number(call.data.priceType)) ?? found.prices[0]
  if (found.bag.surplus < number) throw new Refusal('库存不足')
  // With a limit of 5 and 3 already paid, an order for 2 passes and one for 3 is refused.
  if (countOf(owner, found) + number > found.limit) throw new Refusal('已达购买上限')
  // Rounds to whole cents, since 9.9 * 3 gives 29.700000000000003 in floating point.
  const amount = Math.round((price?.money ?? 0) * number * 100) / 100
  const integral = (price?.integral ?? 0) * number
  if (points.balance(owner) < integral) throw new Refusal('积分不足')
  const details = { bag: found.bag.id, number, money: amount, integral, free: !found.prices.length }
  return addOrder({ kind: 'couponPackage', owner, title: found.bag.name, amount, details })
}

// Settles a paid order. The limit is checked again, as several unpaid orders can each have passed
// the check in `order`. That comparison doesn't add `number`, so it relies on this order being
// marked as paid by now. It comes before points, stock and coupons are touched, so that a refusal
// leaves them as they were.
whenPaid.couponPackage = order => {
  const { owner, details } = order
  const { bag, number = 1, integral = 0 } = details
  const found = packages.find(one => one.bag.id === bag)!
  if (countOf(owner, found) > found.limit) throw new Refusal('已达购买上限，款项将原路退回')
  points.pay(owner, integral, order)
  found.bag.surplus -= number
  // The number of coupons grows with the number of packages: two packages with 2 fuel coupons each
  // bring 4.
  for (const { couponNum, ...coupon } of found.coupons)
    addCoupon(owner, { ...coupon, couponNum: couponNum * number }, order.orderno)
}

on(userCardPayCouponBag, call => {
  payFrom(card, order(call), '会员卡')
  return null
})

on(clickCouponBag, call => {
  const added = order(call)
  const { data } = payRequest(added, '微信').fields as { data?: object }
  return { ...data, orderno: added.orderno }
})

// Here 1 means paid and 0 not yet, unlike in the order list below, where `payStatus` is 2 for paid
// and 3 for the rest.
on(getCouponBgeOrderPayStatus, call => ({ payStatus: orderOf(call, 'couponPackage').state === 'paid' ? 1 : 0 }))

on(getUserCouponBagOrder, call =>
  bought(member(call))
    .filter(isBought)
    .map(({ orderno, title, payTime, amount, details, state }, index) => {
      // `free` was noted when the order was placed, so the list doesn't depend on the package's
      // present prices.
      const { number = 1, integral = 0, free } = details as { number?: number; integral?: number; free?: boolean }
      return {
        id: index,
        orderno,
        bagName: title,
        payTime,
        money: amount,
        integral,
        payStatus: state === 'paid' ? 2 : 3,
        getType: free ? 1 : 2,
        number,
      }
    }),
)

on(getStationPage, ({ data }) => {
  const from = positionIn(data)
  // The distance is left out if either position is unknown. All stations go out as a single page,
  // in their stored order.
  const records = energyStations.map(({ area, record }) => ({
    id: record.id,
    name: record.name,
    distance: from && area.position ? kilometres(from, area.position).toFixed(2) : undefined,
  }))
  return { records, total: records.length, pages: 1, current: 1 }
})
