/*
 * Numbers the kinds of coupons and puts the rule and validity of a package's coupon into words.
 * `couponRuleText` picks the wording by the coupon's `patten`, and for a general coupon by the
 * `pattern` of each rule; `couponValidity` depends on `usetype`.
 */
import type { CouponRule, PackageCoupon } from '@/types'
import { labels } from '@/utils/labels'
import { listOf, num } from '@/utils/values'

/** The kinds of coupons: the values of the field `patten`. */
export const [GENERAL, FUEL, OTHER_GOODS, RECHARGE, GIFT, PARTNER, SHOP] = [0, 1, 2, 3, 4, 5, 6]

export const couponKind = labels(
  { 0: '通用券', 1: '燃品券', 2: '非油券', 3: '充值券', 4: '礼品', 5: '异业券', 6: '便利店' },
  '-',
)

const verb = labels({ 1: '减', 2: '抵扣' })
/**
 * A rule of this type yields no text.
 */
const WITHOUT_RULE = 3

const reduction = ({ type, useMount, subMount }: CouponRule) => `满${num(useMount)}元${verb(type)}${num(subMount)}元`
const gift = ({ useMount, subMount }: CouponRule) => `满${num(useMount)}元赠送${num(subMount)}元`

const generalRules: Record<number, (rule: CouponRule) => string> = {
  1: rule => `燃品${reduction(rule)}`,
  2: rule => `非油${reduction(rule)}`,
  3: rule => `充值${gift(rule)}`,
}

/** Says what a coupon gives, and from which amount on, such as "满100元减20元". */
export function couponRuleText({ patten, rule }: Pick<PackageCoupon, 'patten' | 'rule'>): string {
  const rules = listOf(rule)
  const kind = num(patten, NaN)
  const [first] = rules
  // A rule whose pattern has no entry adds an empty list, so `flatMap` drops it without leaving a
  // stray comma.
  if (kind === GENERAL) return rules.flatMap(one => generalRules[num(one.pattern)]?.(one) ?? []).join('，')
  if (!first || kind === GIFT || kind === PARTNER) return ''
  if (kind === RECHARGE) return gift(first)
  return num(first.type) === WITHOUT_RULE ? '' : reduction(first)
}

const DAY = 86_400_000

/**
 * `useTime` is in milliseconds, and a part of a day is cut off: 216,000,000 is 2.5 days and reads
 * as 2.
 */
export const couponValidity = ({ usetype, useStartTime, useEndTime, useTime }: PackageCoupon): string =>
  num(usetype) === 2
    ? `领取后${Math.trunc(num(useTime) / DAY)}天内有效`
    : `${useStartTime ?? ''}~${useEndTime ?? ''}内有效`
