/*
 * Shows members their store coupons in the shape that the points shop expects, and hands out new
 * ones on product pages. Coupons are held in the common list of the app, so `record` only
 * translates them. What is kept here is how many of each offer a member has taken, which both the
 * list of offers and the handler for taking one consult.
 */
import { getCommodityCoupons, getCouponInfo, getCouponMes, userReceiveCoupon } from '@/api/shopApi'
import type { PointsCoupon, PointsCouponOffer, Sent } from '@/types'
import { appPage, link } from '../control'
import { GOODS, type HeldCoupon, OFF, RATE, rule } from '../couponKinds'
import { addCoupon, DAY, storeCouponsOf, USABLE } from '../coupons'
import { on, page, Refusal, state } from '../kit'
import { member, memberOfToken } from '../members'
import { timeText } from '../times'
import { storeRecord } from './coupons'

/**
 * Equal numbers for different fields: this one is a `saleType`, the next a `couponType`. `record`
 * turns the second into the first.
 */
const DEDUCTION = 3
const WITHOUT_THRESHOLD = 3

/** Only the answer about a single coupon tells its code. */
function record(coupon: HeldCoupon): Sent<PointsCoupon> {
  const { id, couponId, userid, type, couponType, money, progress, ...rest } = storeRecord(coupon)
  const { discountType, startTime, endTime, remark, couponExplain } = rest
  // The threshold is looked at first. A percentage stays `RATE`, and any other type becomes `OFF`.
  const saleType = Number(couponType) === WITHOUT_THRESHOLD ? DEDUCTION : Number(couponType) === RATE ? RATE : OFF
  const rules = { saleType, progress }
  const kind = { type, couponType, money, progress, discountType, rules }
  return { id, couponId, userId: userid, ...kind, startTime, endTime, remark, couponExplain }
}

on(getCouponInfo, call => {
  // The app counts its states from 0, so 0 asks for `USABLE` and higher numbers for the states
  // after it.
  const found = storeCouponsOf(member(call), Number(call.data.useStatus) + USABLE)
  return page(found.map(record), call.data)
})

on(getCouponMes, call => {
  // Looks among usable coupons only, so a used one is refused even if its id is right.
  const coupon = storeCouponsOf(member(call), USABLE).find(({ ucid }) => ucid === Number(call.data.id))
  if (!coupon) throw new Refusal('优惠券已使用或已过期')
  return { ...record(coupon), couponCode: coupon.couponNumber }
})

/** The coupons that members can take on a product's page, `most` of each. */
const offers = [
  { couponId: 501, type: 1, couponType: OFF, progress: 30, money: 5, most: 2 },
  { couponId: 502, type: 1, couponType: RATE, progress: 50, money: 9, most: 1 },
  { couponId: 503, type: 2, couponType: WITHOUT_THRESHOLD, progress: 0, money: 2, most: 1 },
]
/**
 * Counts by member and coupon, with keys such as `1-501`. A missing key means none taken.
 */
const taken = state<Record<string, number>>(() => ({}))

const dates = () => ({ start: timeText().slice(0, 10), end: timeText(Date.now() + 30 * DAY).slice(0, 10) })

on(getCommodityCoupons, ({ headers, data }): Sent<PointsCouponOffer>[] => {
  // Product pages also work without a member. The key then starts with `undefined`, has no count,
  // and each offer shows its full number.
  const owner = memberOfToken(headers.token)
  // Products whose id is a multiple of 7, such as 14, have no coupons, which shows the page
  // without them.
  if (Number(data.commodityId) % 7 === 0) return []
  return offers.map(({ most, ...offer }) => {
    // Coupon 501 allows two: after one, 1 is left and `isReceive` is 0, and after the second they
    // are 0 and 1.
    const left = most - (taken[`${owner?.id}-${offer.couponId}`] ?? 0)
    return { ...offer, unReceiveCount: left, isReceive: left ? 0 : 1, timeType: 2, ...dates() }
  })
})

on(userReceiveCoupon, call => {
  const owner = member(call)
  const offer = offers.find(({ couponId }) => couponId === Number(call.data.couponId))
  if (!offer) throw new Refusal('优惠券已领完')
  const { couponId, type, couponType, progress, money, most } = offer
  const key = `${owner.id}-${couponId}`
  // Checked again here, since the page may show an older count than the one in `taken`.
  if ((taken[key] ?? 0) >= most) throw new Refusal('您已领取过该优惠券')
  taken[key] = (taken[key] ?? 0) + 1
  const isRate = couponType === RATE
  // An offer without a threshold becomes an `OFF` rule from 0 yuan, with the name 满0减2. The others
  // are called 满30减5 and 满50打9折.
  addCoupon(owner, {
    pattern: GOODS,
    couponResource: 1,
    delivery: type,
    name: isRate ? `满${progress}打${money}折` : `满${progress}减${money}`,
    rules: [rule(isRate ? RATE : OFF, progress, money)],
  })
})

link('Points shop', 'Choosing a coupon for an order', appPage('pagesShop/coupons/selectCoupon'))
