/*
 * Runs the benefits of membership: free levels reached by points, and a paid membership bought as
 * a package. Both offer coupons that are claimed through `claim`, which checks the limits against
 * the days noted in `claims`, notes the new day and lets `give` add the coupons. Two hooks work
 * outside the requests: one greets a new member with the coupons of the first level, the other
 * raises the level when a member is seen. Buying a package only adds an order; whether a
 * membership runs is read from `membershipTerms`.
 */
import dayjs from 'dayjs'
import {
  createOrderPaidApi,
  getGradeBenefitDetailApi,
  getGradeBenefitStoresApi,
  getPaidDetailApi,
  getUsableActivityApi,
  levelBenefitApi,
  receiveBenefitApi,
} from '@/api/lzApi'
import type { MemberBenefit, MemberLevel, Sent } from '@/types'
import { on, Refusal, state } from '../kit'
import { member, type Member, whenJoined, whenSeen } from '../members'
import { stores } from '../network/stores'
import { addNetworkCoupon, AMOUNT, RATE } from '../networkCoupons'
import { addOrder } from '../orders'
import { points } from '../points'
import { isRunning, membershipTerms } from '../terms'
import { timeText } from '../times'
import { activities } from './memberOrders'

type Coupon = Sent<MemberBenefit>

/**
 * Base values that levels override. As it stands, `give` turns it into an amount of 5 from 50 on,
 * valid to the end of the month.
 */
const meal = { name: '餐饮满减券', couponType: 0, couponLimit: 50, couponRule: 5, couponCycle: 2, pattern: 2 }
/**
 * Type 1 makes this a rate instead of an amount, and cycle 3 means that `give` passes no end.
 */
const wash = { name: '洗车折扣券', couponType: 1, couponLimit: 30, couponRule: 8, couponCycle: 3, pattern: 2 }
const useExplain =
  '<p>1. 优惠券领取后请在有效期内使用，逾期作废。</p><p>2. 每笔订单限用一张，<b>不与其他优惠同享</b>。</p>'

/**
 * The order must rise with `growthNum`, because the index serves as the rank in all comparisons.
 * The ids are built from the places: the second coupon of the third level gets benefit 42, id 21
 * and present 421.
 */
const levels: Sent<MemberLevel>[] = [
  { description: '青铜会员', growthNum: 0, presents: [{ ...meal, pattern: 1, number: 1, couponRule: 3 }] },
  {
    description: '白银会员',
    growthNum: 500,
    presents: [
      { ...meal, number: 1, limitMonthly: 2 },
      { ...wash, number: 1, pattern: 1 },
    ],
  },
  {
    description: '黄金会员',
    growthNum: 2000,
    presents: [
      { ...meal, number: 3, couponRule: 8, limitDaily: 2 },
      { ...wash, number: 1, limitMonthly: 2 },
    ],
  },
  {
    description: '铂金会员',
    growthNum: '5000',
    presents: [
      { ...meal, number: 5, couponRule: 10, limitDaily: 2 },
      { ...wash, number: 2, couponRule: 7, limitMonthly: 4 },
    ],
  },
].map((level, place) => ({
  ...level,
  benefitId: 40 + place,
  useExplain,
  presents: level.presents.map((coupon, index) => ({
    ...coupon,
    id: place * 10 + index,
    presentId: 400 + place * 10 + index,
  })),
}))

/**
 * These have no `presentId`, so they are claimed by `id`. Their ids lie above the present ids of
 * the levels, 400 to 431, which keeps the keys in `claims` apart.
 */
const paidCoupons: Coupon[] = [
  { ...meal, id: 501, name: '会员专享餐饮券', couponRule: 15, number: 1, limitDaily: 1, limitMonthly: 10 },
  { ...wash, id: 502, name: '会员专享洗车券', number: 2, limitMonthly: 2 },
]

/**
 * Prices come as numbers or texts, so they are converted before an order is made.
 */
const packages = [
  { id: 1, name: '月卡', nowPrice: 19.9 },
  { id: 2, name: '季卡', nowPrice: '49.90', price: 59.7 },
  { id: 3, name: '年卡', nowPrice: 168, price: '238.80' },
]

/** On which days each member has claimed which coupon. */
const claims = state<Record<string, string[]>>(() => ({}))
/**
 * Creates the list at the first access and returns the stored one itself, so that `claim` can push
 * to it. The key joins member and coupon, as in '7/421'.
 */
const claimsOf = (owner: Member, { id, presentId }: Coupon) => (claims[`${owner.id}/${presentId ?? id}`] ??= [])

const withClaims = (owner: Member, coupons: Coupon[] = []) =>
  coupons.map(coupon => {
    // Days are stored as texts from year to day, so one list serves both counts: a whole date
    // finds the claims of that day, year and month those of the month.
    const within = (period: string) => claimsOf(owner, coupon).filter(day => day.startsWith(period)).length
    const today = dayjs()
    return { ...coupon, dailyNum: within(today.format('YYYY-MM-DD')), monthlyNum: within(today.format('YYYY-MM')) }
  })

/**
 * Values of `couponCycle` with a rule of their own in `give`; any other value ends the coupon with
 * the day.
 */
const [MONTH, OWN_PERIOD] = [2, 3]

/** Gives the member the coupons that one claim brings. */
function give(owner: Member, { name = '', number, couponType, couponRule, couponLimit, couponCycle }: Coupon) {
  // A wash coupon becomes a rate of 8 from 30 on, a meal coupon of the third level an amount of 8
  // from 50 on.
  const offer = { name, type: couponType ? RATE : AMOUNT, value: Number(couponRule), from: Number(couponLimit) }
  const lastMoment = dayjs().endOf(couponCycle === MONTH ? 'month' : 'day')
  // No end is passed for this cycle, which leaves the period to `addNetworkCoupon`.
  const ends = couponCycle === OWN_PERIOD ? undefined : timeText(lastMoment)
  // One claim can bring several coupons, three for the meal coupon of the third level. A missing
  // `number` converts to NaN and brings none.
  for (let given = 0; given < Number(number); given++) addNetworkCoupon(owner, offer, ends)
}

// Calls `give` directly, so the welcome coupon is not noted as a claim.
whenJoined.push(owner => levels[0]!.presents?.forEach(coupon => give(owner, coupon)))

/**
 * Gives -1 for a grade that is not in the list, which ranks below the first level.
 */
const levelOf = (owner: Member) => levels.findIndex(({ description }) => description === owner.currentGrade)

/** A member rises as soon as the points suffice. */
whenSeen.push(owner => {
  // Takes the highest level whose points are reached: 2300 points give index 2, as 5000 is still
  // out of reach.
  const reached = levels.findLastIndex(({ growthNum }) => points.balance(owner) >= Number(growthNum))
  // Only ever raises the grade, so spending points does not cost a member the level.
  if (reached > levelOf(owner)) owner.currentGrade = levels[reached]!.description
})

function claim(owner: Member, coupons: Coupon[] = [], wanted: unknown) {
  // The counts are taken at this moment, before the new claim is noted. Level coupons are found by
  // `presentId`, paid ones by `id`.
  const coupon = withClaims(owner, coupons).find(({ id, presentId }) => (presentId ?? id) === Number(wanted))
  if (!coupon) throw new Refusal('优惠券不存在')
  // A coupon without a limit gets Infinity, which no count reaches.
  const { limitDaily = Infinity, limitMonthly = Infinity, dailyNum, monthlyNum } = coupon
  // With a daily limit of 2, the third claim of a day finds a count of 2 and is refused.
  if (dailyNum >= Number(limitDaily) || monthlyNum >= Number(limitMonthly)) throw new Refusal('领取次数已达上限')
  // Notes one claim however many coupons it brings.
  claimsOf(owner, coupon).push(dayjs().format('YYYY-MM-DD'))
  give(owner, coupon)
}

on(getGradeBenefitDetailApi, call => {
  const owner = member(call)
  // Every level is sent, also those the member has not reached, with this member's counts in each
  // coupon.
  return levels.map(level => ({ ...level, presents: withClaims(owner, level.presents) }))
})

on(levelBenefitApi, call => {
  const owner = member(call)
  const level = levels.findIndex(({ benefitId }) => benefitId === Number(call.data.benefitId))
  // Lower levels stay open to a member who has risen. An unknown `benefitId` gives -1, passes this
  // line and is then refused by `claim`, which gets no coupons.
  if (level > levelOf(owner)) throw new Refusal('会员等级不足')
  claim(owner, levels[level]?.presents, call.data.presentId)
})

on(getGradeBenefitStoresApi, () =>
  stores.slice(0, 60).map(({ record, area }, index) => ({
    id: index + 1,
    service_area_partition_name: `${area.site.name}服务区（${area.record.rowDirection}）`,
    store_name: record.storeName,
  })),
)

on(getUsableActivityApi, () => activities)

on(getPaidDetailApi, call => {
  const owner = member(call)
  const terms = membershipTerms(owner)
  // `isAfter()` without an argument compares with now, so this is the first term that has not
  // ended. The expiry date below is taken from the last term instead, because several can be lined
  // up.
  const current = terms.find(({ end }) => end.isAfter())?.order.details
  return {
    id: 9,
    isPaidUser: isRunning(terms),
    currentOrder: current && { name: packages.find(({ id }) => id === Number(current.ruleId))?.name },
    expiryTime: terms.at(-1)?.end.format('YYYY.MM.DD'),
    useExplain,
    benefits: withClaims(owner, paidCoupons),
    rules: packages,
  }
})

on(receiveBenefitApi, call => {
  const owner = member(call)
  if (!isRunning(membershipTerms(owner))) throw new Refusal('请先开通付费会员')
  // Here `benefitId` means the id of a paid coupon, such as 501, and not that of a level.
  claim(owner, paidCoupons, call.data.benefitId)
})

// The package sets title and price, so the request cannot choose its own amount. `ruleId` is kept
// in the order because `getPaidDetailApi` finds the name of the current package by it.
on(createOrderPaidApi, call => {
  const card = packages.find(({ id }) => id === Number(call.data.ruleId))
  if (!card) throw new Refusal('套餐不存在')
  const { orderno } = addOrder({
    kind: 'membership',
    owner: member(call),
    title: `付费会员-${card.name}`,
    amount: Number(card.nowPrice),
    details: { ruleId: card.id },
  })
  return { orderno, ruleId: card.id }
})
