/*
 * Covers the life of a member's coupons: listing and counting them, showing one, passing one to a
 * friend and redeeming a printed code. The coupons are kept elsewhere in one common form, and each
 * answer is translated into the shape its endpoint uses. Lists start from the member's coupons in
 * one state and then narrow them by kind. At the start two members get sample coupons in every
 * state, while codes come into being through an action and are used up by the exchange.
 */
import { randomInt } from 'node:crypto'
import {
  bldIncreaseCoupon,
  exchangeCouponCode,
  getAllCoupon,
  getCouponDetails,
  getCouponDetailsByCon,
  getCouponPage,
  getCouponStorePage,
  getCouponTotal,
  getServerCoupon,
  getUserCouponPage,
  giventoCoupon,
} from '@/api/appApi'
import type { ConvenienceCoupon, CooperationCoupon, Sent } from '@/types'
import { action } from '../control'
import {
  EXCHANGE,
  FUEL,
  fuelCoupon,
  GENERAL,
  GOODS,
  type HeldCoupon,
  MORE,
  OFF,
  PARTNER,
  RATE,
  RECHARGE,
  rechargeCoupon,
  rule,
  stations,
  WASH,
  washCoupon,
} from '../couponKinds'
import { addCoupon, couponsOf, couponStatus, EXPIRED, holdingOf, USABLE } from '../coupons'
import { answer, atStart, type Call, on, page, Refusal, state } from '../kit'
import { member, type Member, memberWithId } from '../members'
import { inDays, timeText } from '../times'

/**
 * Kinds and sources may be numbers or text, so they are converted before comparing.
 */
const isPartners = ({ pattern }: HeldCoupon) => Number(pattern) === PARTNER
const isOfStores = ({ couponResource }: HeldCoupon) => Number(couponResource) === 1

/** Endpoints describe the same coupon in three ways: `cardRecord`, `storeRecord` and `partnerRecord`. */
const cardRecord = (coupon: HeldCoupon) => ({
  ...coupon,
  shops: undefined,
  explanation: undefined,
  delivery: undefined,
  oncePerDay: undefined,
  lastUse: undefined,
  valid: couponStatus(coupon) === EXPIRED ? 0 : 1,
  usercount: Number(coupon.isuse) ? coupon.canusecount : coupon.usercount,
})

const shopList = ({ shops = [] }: HeldCoupon) => shops.map(shopName => ({ shopName }))

/**
 * Describes the coupon by its first rule alone, though `rules` carries the whole list. A RATE rule
 * gives `couponType` 2; otherwise a `useMount` above zero gives 1, and a missing or zero one gives
 * 3. `couponId` is made up from the rule: a `subMount` of 3 gives 403.
 */
export function storeRecord(coupon: HeldCoupon): Sent<ConvenienceCoupon> {
  const { ucid, userid, name, rules: [rule] = [], shops = [], useStartTime, useEndTime } = coupon
  // Shifted so that a usable coupon has status 0 here, whereas `partnerRecord` passes the status
  // on unshifted.
  const status = couponStatus(coupon) - USABLE
  return {
    id: ucid,
    ucid,
    userid,
    couponId: 400 + Number(rule?.subMount ?? 0),
    type: coupon.delivery,
    couponName: name,
    name,
    couponType: Number(rule?.type) === RATE ? 2 : Number(rule?.useMount) ? 1 : 3,
    progress: rule?.useMount,
    discountType: coupon.thresholdType,
    money: rule?.subMount,
    useStatus: status,
    status,
    startTime: useStartTime,
    endTime: useEndTime,
    remark: coupon.remark,
    couponExplain: coupon.explanation,
    couponCode: coupon.couponNumber,
    shopNames: shops.join(','),
    shops: shopList(coupon),
    rules: coupon.rules,
  }
}

/**
 * EXCHANGE is the one rule type that gets another number here, 3; the others go out as they are. A
 * coupon without rules leaves type, discount and threshold undefined.
 */
function partnerRecord(coupon: HeldCoupon): Sent<CooperationCoupon> {
  const { ucid, userid, name, rules: [rule] = [], couponNum, thresholdType } = coupon
  return {
    id: ucid,
    ucid,
    userid,
    name,
    type: Number(rule?.type) === EXCHANGE ? 3 : rule?.type,
    discount: rule?.subMount,
    threshold: rule?.useMount,
    discountType: thresholdType,
    status: couponStatus(coupon),
    couponNum,
    code: coupon.couponNumber,
    remark: coupon.remark,
    starttime: coupon.useStartTime,
    endtime: coupon.useEndTime,
    isGive: coupon.isgive,
    couponExplain: coupon.explanation,
    shops: shopList(coupon),
  }
}

/**
 * A missing status, or 0, asks for the usable coupons.
 */
const inState = (call: Call) =>
  couponsOf(member(call)).filter(coupon => couponStatus(coupon) === (Number(call.data.status) || USABLE))

on(getAllCoupon, call =>
  inState(call).map(coupon =>
    isPartners(coupon) ? { ...partnerRecord(coupon), pattern: PARTNER } : cardRecord(coupon),
  ),
)
// Coupons of stores are left out although they share the goods pattern, because
// `getCouponStorePage` lists them in their own shape.
on(getCouponPage, call => {
  const found = inState(call).filter(
    coupon => Number(coupon.pattern) === Number(call.data.pattern) && !isOfStores(coupon),
  )
  return page(found.map(cardRecord), call.data)
})
on(getCouponStorePage, call => answer({ pageInfo: page(inState(call).filter(isOfStores).map(storeRecord), call.data) }))
on(getUserCouponPage, call => page(inState(call).filter(isPartners).map(partnerRecord), call.data))

/**
 * Just the kinds that occur get an entry. The goods coupons are also split by source: one round of
 * `kinds` holds five of them, three from stores, which gives `number` 5 with 2 under type 2 and 3
 * under type 1.
 */
function counts(coupons: HeldCoupon[]) {
  const kinds = [...new Set(coupons.map(({ pattern }) => Number(pattern)))].sort()
  return kinds.map(type => {
    const ofKind = coupons.filter(({ pattern }) => Number(pattern) === type)
    const ofStores = ofKind.filter(isOfStores).length
    const subTypeTotals = [
      { type: 2, number: ofKind.length - ofStores },
      { type: 1, number: ofStores },
    ]
    return { type, number: ofKind.length, subTypeTotals: type === GOODS ? subTypeTotals : undefined }
  })
}

on(getCouponTotal, call => {
  const held = couponsOf(member(call))
  // The three states are always present in the answer, with number 0 and no types where the member
  // has nothing.
  return {
    total: [1, 2, 3].map(status => {
      const found = held.filter(coupon => couponStatus(coupon) === status)
      return { status, number: found.length, types: counts(found) }
    }),
  }
})

/**
 * Finds one of the member's own coupons. A request with a `userid` comes from a link by which a friend gives a coupon
 * away: such a coupon can be seen by everybody.
 */
function shownCoupon(call: Call, ucid: unknown): HeldCoupon {
  const holding = holdingOf(ucid)
  // A missing coupon and somebody else's get the same refusal, so the answer doesn't tell which it
  // was.
  if (!holding || (!call.data.userid && holding.owner !== member(call))) throw new Refusal('优惠券不存在')
  return holding.coupon
}

on(getCouponDetails, call => cardRecord(shownCoupon(call, call.data.ucid)))
on(getCouponDetailsByCon, call => ({ ...storeRecord(shownCoupon(call, call.data.couponUserId)), useStatus: undefined }))
on(getServerCoupon, call => partnerRecord(shownCoupon(call, call.data.id)))

/** Takes over what a friend has given away. */
function takeOver(call: Call, ucid: unknown) {
  const taker = member(call)
  const holding = holdingOf(ucid)
  if (!holding) throw new Refusal('优惠券不存在')
  const { owner, coupon } = holding
  // The `userid` in the request names the giver. Once the coupon has changed hands its owner no
  // longer matches, so a second use of the link stops here, with its own message for the person
  // who already took it.
  if (owner.userid !== Number(call.data.userid))
    throw new Refusal(owner === taker ? '您已领取过该优惠券' : '该优惠券已被领取')
  // Reached just when the giver still owns the coupon, so this catches givers who open their own
  // link.
  if (owner === taker) throw new Refusal('不能领取自己赠送的优惠券')
  if (couponStatus(coupon) !== USABLE) throw new Refusal('该优惠券已使用或已过期')
  if (Number(coupon.isgive) !== 1) throw new Refusal('该优惠券不可转赠')
  // The checks are done by now, so a refusal changes nothing. The same coupon moves to the new
  // owner instead of being copied, and `isgive` 0 keeps it from being passed on again.
  holding.owner = taker
  Object.assign(coupon, { userid: taker.userid, isgive: 0, gettime: timeText() })
  return null
}

on(giventoCoupon, call => takeOver(call, call.data.couponid))
on(bldIncreaseCoupon, call => takeOver(call, call.data.couponUserId))

const shops = ['驿站便利（达坂城店）', '驿站便利（吐鲁番店）', '天山好物集市']

/** Coupons of every kind, except for recharges and gifts. */
const kinds = (): Partial<HeldCoupon>[] => [
  { ...washCoupon(3), name: '标准洗车券', usercount: 1 },
  { pattern: WASH, state: 2, name: '洗车月卡', rules: [rule(EXCHANGE, 0)] },
  { pattern: PARTNER, name: '丝路面馆满减券', rules: [rule(OFF, 30, 6)], shops: ['丝路面馆'], isgive: 1 },
  {
    pattern: PARTNER,
    name: '轮胎保养折扣券',
    thresholdType: 2,
    rules: [rule(RATE, 2, 8.5)],
    shops: ['驿站养车中心', '达坂城汽修'],
    explanation: '请提前一天电话预约，节假日不打烊。',
    isgive: 1,
  },
  { pattern: PARTNER, name: '葡萄干礼盒兑换劵', rules: [rule(EXCHANGE, 0)], shops: ['吐鲁番特产行'] },
  {
    pattern: GOODS,
    couponResource: 1,
    delivery: 1,
    name: '便利店满20减3',
    rules: [rule(OFF, 20, 3)],
    shops,
    explanation: '到店后向收银员出示条形码，特价商品除外。',
  },
  { pattern: GOODS, couponResource: 1, delivery: 2, name: '零食9折券', rules: [rule(RATE, 39, 9)], shops },
  { pattern: GOODS, couponResource: 1, name: '5元无门槛券', rules: [rule(OFF, 0, 5)], shops },
  {
    pattern: GOODS,
    thresholdType: 2,
    name: '瓶装水3件8折',
    rules: [rule(RATE, 3, 8, { ispays: 1, isover: 1, stations: stations.slice(0, 2) })],
  },
  {
    pattern: GOODS,
    couponType: 3,
    name: '现磨咖啡兑换券',
    rules: [rule(EXCHANGE, 0, 0, { commodityNames: '拿铁（中杯）' })],
  },
  {
    pattern: GENERAL,
    couponNum: 2,
    isgive: 1,
    rules: [rule(OFF, 100, 5, { pattern: FUEL }), rule(MORE, 500, 20, { pattern: RECHARGE })],
  },
  { ...fuelCoupon(300, 18), isgive: 1, useEndTime: inDays(0.8) },
]

/** The members' cards as they are at the start: these `kinds` in every state, and many of one kind. */
function fillCard(owner: Member, many: number) {
  // The three sets of dates put a coupon in its state: `held` is running, `expired` ended nine
  // days ago, and `used` is still within its dates but marked by `isuse`.
  const held = { useStartTime: inDays(-20), useEndTime: inDays(40) }
  const used = { useStartTime: inDays(-60), useEndTime: inDays(5), isuse: 1 }
  const expired = { useStartTime: inDays(-90), useEndTime: inDays(-9) }
  // The state is spread last, so its dates replace any that the coupon brings. Otherwise the fuel
  // coupon that ends in 0.8 days would not show up as expired.
  for (const state of [expired, used]) for (const coupon of kinds()) addCoupon(owner, { ...coupon, ...state })
  // Thresholds and discounts rise together, from (100, 5) to (320, 16) for twelve coupons, which
  // makes the entries distinguishable. With 0 nothing is added.
  for (let index = 0; index < many; index++) addCoupon(owner, { ...fuelCoupon(100 + index * 20, 5 + index), ...held })
  // The other way round from the line for expired and used ones: here the coupon's own dates win,
  // so the last of `kinds` keeps its end in 0.8 days.
  for (const coupon of kinds()) addCoupon(owner, { ...held, ...coupon })
}

// Relies on members 1 and 2 existing by the time this runs. Just the first gets the long list of
// fuel coupons and the recharge coupons.
atStart(() => {
  const [first, second] = [memberWithId(1)!, memberWithId(2)!]
  fillCard(first, 12)
  fillCard(second, 0)
  addCoupon(first, {
    ...rechargeCoupon(1000, 50),
    ucid: 32,
    name: '新客充值礼',
    useStartTime: inDays(-20),
    useEndTime: inDays(40),
  })
  addCoupon(first, {
    ...rechargeCoupon(500, 10),
    ucid: 31,
    rules: [rule(MORE, 500, 10, { ispays: 1 })],
    useStartTime: inDays(-20),
    useEndTime: inDays(2),
  })
})

/** Codes on printed cards and flyers, with the coupon that each one brings. */
const codes = state<Record<string, { coupon: Partial<HeldCoupon>; isRedeemed?: boolean }>>(() => ({}))

action('Coupons', 'couponCode', 'Print a code to redeem', () => {
  // The upper bound is exclusive, so the number runs from 10000000 to 99999999 and has eight
  // digits in each case.
  const code = `TQ${randomInt(1e7, 1e8)}`
  codes[code] = { coupon: { ...fuelCoupon(200, 20), name: '加油满200减20（兑换）' } }
  return code
})

on(exchangeCouponCode, call => {
  const owner = member(call)
  // Spaces around the code and small letters are forgiven: ' tq12345678 ' finds TQ12345678. This
  // needs the stored codes to be in capitals.
  const found = codes[String(call.data.code).trim().toUpperCase()]
  if (!found) throw new Refusal('兑换码不存在')
  if (found.isRedeemed) throw new Refusal('该兑换码已被使用')
  // The code is marked and not deleted, so that a second try is told it has been used and not that
  // it doesn't exist.
  found.isRedeemed = true
  addCoupon(owner, found.coupon)
  return null
})
