/*
 * Converts the coupon records of several back ends into one common shape, `CouponFace`, so that a
 * view can draw them all alike. For each kind of record a function picks the fields, puts amount,
 * conditions and period into words, and translates the record's status number into a
 * `CouponState`. Small helpers for states, amounts and names are shared between these functions.
 * Nothing is kept between calls, but periods that go through `couponDateFormat` depend on the
 * current time.
 */
import type {
  ConvenienceCoupon,
  CooperationCoupon,
  Coupon,
  CouponRule,
  FoodCoupon,
  MallCoupon,
  RechargeCoupon,
  StationCoupon,
} from '@/types'
import { dateFormat } from '@/utils/dates'
import { labels } from '@/utils/labels'
import { getPartNumber, numRoundtoFormat, toPrice } from '@/utils/money'
import { number } from '@/utils/quantities'
import { hasValue, listOf, num, type Readable, textOf } from '@/utils/values'
import { GENERAL, GIFT, RECHARGE } from './rules'
import { couponDateFormat } from './validity'
import { thresholdUnit } from './wording'

/** A coupon of the member's card with this `pattern` is for a car wash. */
export const WASH = 6

/**
 * In these functions 'later' and 'void' come only from `foodState`. 'usable' is also the answer
 * for a status that a table doesn't list.
 */
export type CouponState = 'usable' | 'later' | 'used' | 'expired' | 'void'

/** What a coupon shows, whichever back end it comes from. */
export interface CouponFace {
  name: string
  tag?: string
  /** What the coupon is worth. Without `value`, `icon` and `word`, the coupon shows a gift. */
  value?: { sign?: string; amount: Readable; unit?: string }
  icon?: 'wash'
  /** Shows below the icon, or in place of the amount. */
  word?: string
  conditions: string[]
  /**
   * Empty for a coupon of the member's card that is used or expired.
   */
  period: string
  state: CouponState
}

/**
 * Turns a table into a lookup by status number. A number without an entry, NaN included, gives
 * 'usable': with `{ 2: 'used', 3: 'expired' }`, a status of 1 is 'usable'.
 */
const states = (table: Record<number, CouponState>) => (state: Readable) => table[num(state, NaN)] ?? 'usable'

/**
 * A rate has its unit behind the number and drops the sign: 8 becomes "8折", which means paying 80%
 * of the price. An amount of money has only the sign.
 */
const worth = (amount: Readable, isRate: boolean, sign: string) =>
  hasValue(amount) ? (isRate ? { amount, unit: '折' } : { sign, amount }) : undefined

const several = (count: Readable, name: string) => (hasValue(count) ? `【${num(count)}张】${name}` : name)

/**
 * `memberCouponFace` looks this up by the coupon's `state`, which on a car wash coupon tells its
 * kind and not whether it is used.
 */
const washKind = labels({ 1: '次数券', 2: '时效券', 3: '抵扣券' }, '-')
const ruleKind = labels({ 1: '油气', 2: '商品', 3: '充值' }, '礼品')
const ruleVerb = labels({ 1: '减', 2: '打' }, '送')

/**
 * Use is checked first, so a used coupon that is no longer valid shows as 'used'. A missing
 * `valid` counts as 1 and doesn't make the coupon expire.
 */
export const couponState = ({ isuse, valid }: Coupon): CouponState =>
  num(isuse) === 1 ? 'used' : num(valid, 1) === 0 ? 'expired' : 'usable'

/**
 * The first rule decides both amount and unit. Only a coupon without rules falls back to its own
 * `money` and `couponType`.
 */
function memberValue({ rules, money, couponType }: Coupon) {
  const [rule] = listOf(rules)
  const isRate = rule ? num(rule.type) === 2 : num(couponType) === 2
  const amount = rule ? num(rule.subMount) : money
  return hasValue(amount) ? { amount, unit: isRate ? '折' : '元' } : undefined
}

/**
 * A rule with pattern 1, type 1, `useMount` 100 and `subMount` 20 reads "油气满100元减20元"; with type 2
 * and `subMount` 8 it ends in "打8折". For an exchange coupon the kind of goods is enough.
 */
const generalRule = (isExchange: boolean) => (rule: CouponRule) => {
  const kind = ruleKind(rule.pattern)
  if (isExchange) return kind
  return `${kind}满${num(rule.useMount)}元${ruleVerb(rule.type)}${num(rule.subMount)}${num(rule.type) === 2 ? '折' : '元'}`
}

/**
 * Stops at 0 when the counts disagree: 3 allowed and 5 used leaves 0, not -2.
 */
export const usesLeft = ({ canusecount, usercount }: Coupon): number => Math.max(0, num(canusecount) - num(usercount))

/**
 * May return empty strings, which `memberCouponFace` filters out. A general coupon lists all its
 * rules in one line; other kinds look at the first rule only.
 */
function memberConditions(coupon: Coupon): string[] {
  const { pattern, couponType, usercount, canusecount } = coupon
  const rules = listOf(coupon.rules)
  const isExchange = num(couponType) === 3
  if (num(pattern) === GENERAL) return [rules.map(generalRule(isExchange)).join('，')]
  const from = num(rules[0]?.useMount)
  const threshold = from ? `满${from}${thresholdUnit(coupon)}可使用` : '不限制'
  // Only recharge and gift coupons with a known number of uses get the line about uses.
  const isCounted = [RECHARGE, GIFT].includes(num(pattern)) && hasValue(canusecount)
  return [
    isExchange ? (rules[0]?.commodityNames ?? '') : threshold,
    isCounted ? `已使用${num(usercount)}次 剩余可使用次数:${usesLeft(coupon)}次` : '',
  ]
}

/**
 * Takes the first pair only if both its times are there, so that a start from one pair is never
 * joined with an end from the other.
 */
const memberPeriod = ({ useStartTime, useEndTime, starTime, endTime }: Coupon): [start?: string, end?: string] =>
  useStartTime && useEndTime ? [useStartTime, useEndTime] : [starTime, endTime]

/** A coupon of the member's card. */
export function memberCouponFace(coupon: Coupon): CouponFace {
  const { name, pattern, state, couponNum, couponType } = coupon
  const rules = listOf(coupon.rules)
  // GENERAL is 0, so the fallback NaN, which equals no kind, keeps a missing pattern from getting
  // the title and word of a general coupon.
  const kind = num(pattern, NaN)
  // Gifts and exchange coupons get no value, so that they show as a gift.
  const isGift = kind === GIFT || num(couponType) === 3
  const isCounted = num(state) === 1
  // A general coupon without a name is called after its rules, such as "油气/商品通用券" for patterns 1
  // and 2.
  const title = name || (kind === GENERAL ? `${rules.map(rule => ruleKind(rule.pattern)).join('/')}通用券` : '-')
  // The number of pieces is left out for gifts, unless their state is 2, and for unnamed general
  // coupons with state 1.
  const hidesNumber = (kind === GIFT && num(state) !== 2) || (kind === GENERAL && !name && isCounted)
  return {
    name: hidesNumber ? title : several(couponNum, title),
    tag: kind === GIFT ? (isCounted ? '次数券' : '时效券') : undefined,
    value: kind === GENERAL || kind === WASH || isGift ? undefined : memberValue(coupon),
    icon: kind === WASH ? 'wash' : undefined,
    word: kind === WASH ? washKind(state) : kind === GENERAL ? '通用' : undefined,
    conditions: memberConditions(coupon).filter(Boolean),
    period: couponState(coupon) === 'usable' ? couponDateFormat(memberPeriod(coupon)) : '',
    state: couponState(coupon),
  }
}

const convenienceState = states({ 1: 'used', 2: 'expired' })

/** The smallest amount or number of pieces for which shops accept a coupon, in words. */
const thresholdText = (threshold: Readable, discountType: Readable) =>
  num(discountType) === 2 ? `满${num(threshold)}件可用` : `满${toPrice(threshold)}元可用`

/**
 * `useStatus` takes precedence over `status`, both for the state and for deciding whether the
 * coupon is open.
 */
export function convenienceCouponFace(coupon: ConvenienceCoupon): CouponFace {
  const { type, couponName, name, couponType, progress, discountType, money } = coupon
  const { useStatus, status, startTime, endTime } = coupon
  const dates = `有效期 ${startTime ?? ''} - ${endTime ?? ''}`
  // A missing status becomes NaN and so isn't open; the period then shows the plain dates and no
  // remaining time.
  const isOpen = num(useStatus ?? status, NaN) === 0
  return {
    name: couponName || name || '-',
    tag: { 1: '自提', 2: '配送' }[num(type)],
    value: worth(money, num(couponType) === 2, '￥'),
    conditions: [num(couponType) === 3 ? '无门槛使用' : thresholdText(progress, discountType)],
    period: isOpen
      ? `有效期 ${couponDateFormat([startTime, endTime])}`
      : num(useStatus) === 2
        ? `有效期截止 ${endTime ?? ''}`
        : dates,
    state: convenienceState(useStatus ?? status),
  }
}

export const cooperationKind = labels({ 1: '满减券', 2: '折扣券', 3: '兑换劵' }, '-')
const cooperationState = states({ 2: 'used', 3: 'expired' })

/**
 * Keeps only the date before the space, and puts "-" for an empty one: "2024-03-01 00:00:00" and
 * no end give "2024-03-01至-".
 */
export const cooperationPeriod = ({ starttime, useStartTime, endtime, useEndTime }: CooperationCoupon): string =>
  [starttime || useStartTime, endtime || useEndTime].map(time => textOf(time).split(' ')[0] || '-').join('至')

/** The smallest amount or number of pieces for which a partner accepts a coupon, in words. Empty if it isn't known. */
export function cooperationThreshold({ type, threshold, discountType }: CooperationCoupon): string {
  if (num(type) === 3) return '无门槛使用'
  // Exchange coupons have returned by now, so they say that they need no minimum even if the
  // threshold is missing.
  if (!hasValue(threshold)) return ''
  return thresholdText(threshold, discountType)
}

/**
 * An exchange coupon has no value, icon or word here, which makes it show as a gift.
 */
export function cooperationCouponFace(coupon: CooperationCoupon): CouponFace {
  const { name, type, discount, couponNum, status } = coupon
  const isExchange = num(type) === 3
  return {
    name: several(couponNum, name || '-'),
    tag: cooperationKind(type),
    value: isExchange ? undefined : worth(discount, num(type) === 2, '￥'),
    conditions: [cooperationThreshold(coupon)].filter(Boolean),
    period: `有效期${cooperationPeriod(coupon)}`,
    state: cooperationState(status),
  }
}

/** A coupon that adds to a recharge of the member's card. */
export const rechargeCouponFace = ({ name, subMount, useMount, startTime, endTime }: RechargeCoupon): CouponFace => ({
  name: name || '-',
  value: { amount: number(subMount), unit: '元' },
  conditions: [num(useMount) ? `满${num(useMount)}元可使用` : '不限制'],
  period: [startTime, endTime].map(time => dateFormat(time, 'YYYY-MM-DD HH:mm')).join('\u00A0- '),
  state: 'usable',
})

/** A coupon that the member can redeem at a station without the help of the staff. */
export const stationCouponFace = ({ name, details, endtime }: StationCoupon): CouponFace => ({
  name: name || '-',
  conditions: details ? [details] : [],
  period: `有效期至${dateFormat(endtime)}`,
  state: 'usable',
})

const foodState = states({ 1: 'later', 2: 'expired', 3: 'used', 4: 'void' })

/** A coupon for the stores of the service areas. */
export function foodCouponFace({ useStatus, useBeginTime, useEndTime, coupon = {} }: FoodCoupon): CouponFace {
  // `preferentialType` is the index: 0 picks the amount in yuan, 1 the rate. Any other number
  // finds nothing, and the face gets no value, so the order of the two entries matters.
  const value = [
    { amount: coupon.couponValue, unit: '元' },
    { amount: coupon.discountRule, unit: '折' },
  ][num(coupon.preferentialType)]
  return {
    name: coupon.couponName || '-',
    value: hasValue(value?.amount) ? value : undefined,
    conditions: [`满${num(coupon.limitAmount)}元可用`],
    period: `${useBeginTime ?? ''}至${useEndTime ?? ''}`,
    state: foodState(useStatus),
  }
}

/**
 * Values of `couponType` in the mall; the other types are shown as plain amounts of money.
 */
const [RATE, FREIGHT] = [2, 4]
const mallState = states({ 2: 'used', 3: 'expired' })

/**
 * Gives undefined only for a freight coupon without a positive amount.
 */
function mallValue({ couponType, publishValue }: MallCoupon) {
  // Looks at the text, not the number: "5" is whole, but "5.00" has a point and isn't.
  const isWhole = !String(publishValue ?? '').includes('.')
  if (num(couponType) === RATE) return { amount: numRoundtoFormat(publishValue, 1) || 0, unit: '折' }
  if (num(couponType) !== FREIGHT) return { sign: '¥', amount: getPartNumber(publishValue, 'all') }
  return num(publishValue) > 0 ? { sign: '¥', amount: getPartNumber(publishValue, isWhole ? 'int' : 'all') } : undefined
}

export function mallCouponFace(coupon: MallCoupon): CouponFace {
  // Without a value the coupon waives the whole freight, and `word` says so instead.
  const value = mallValue(coupon)
  return {
    name: coupon.useTypeValue || '-',
    tag: coupon.couponTypeValue,
    value,
    word: value ? undefined : '免运费',
    conditions: coupon.couponContent ? [coupon.couponContent] : [],
    period: `${coupon.effectiveStart ?? ''}~${coupon.effectiveEnd ?? ''}`,
    state: mallState(coupon.useState),
  }
}
