import type { MemberBenefit, MemberLevel } from '@/types'
import { labels } from '@/utils/labels'
import { num, textOf } from '@/utils/values'

export const levelNames = ['青铜', '白银', '黄金', '铂金']

/** The index of a grade such as "黄金会员" in `levelNames`: 0 without a grade, -1 for an unknown one. */
export const levelOf = (grade?: string): number => (grade ? levelNames.indexOf(textOf(grade).slice(0, 2)) : 0)

/** The points shown as the goal of the highest level, which has no next level. */
const BEYOND = 9999

/** How far a member with these points is on the way from the viewed level to the next one. */
export function levelProgress(levels: MemberLevel[], viewed: number, own: number, points: number) {
  const next = levels[viewed + 1]
  const goal = next ? num(next.growthNum) : BEYOND
  const share = Math.min(1, points / (goal || 1))
  const rest = Math.max(0, goal - points)
  const hint = next ? `还差${rest}积分即可升级至${levelNames[viewed + 1] ?? '下一等级'}会员` : '当前已到达最高等级'
  return {
    goal,
    share,
    stars: next ? Math.round(5 * share) : 0,
    hint: own > viewed ? '已到达更高等级' : hint,
  }
}

const amountOff = ({ couponLimit, couponRule }: MemberBenefit) => `满${couponLimit ?? 0}减${couponRule ?? 0}元`
const cycle = labels({ 2: '当月有效', 3: '周期内有效' }, '当日有效')

const reaches = (count: MemberBenefit['dailyNum'], limit: MemberBenefit['limitDaily']) =>
  num(limit) > 0 && num(count) >= num(limit)

/** Whether the member has claimed a benefit as often as it can be claimed today or this month. */
const isUsedUp = ({ limitDaily, dailyNum, limitMonthly, monthlyNum }: MemberBenefit) =>
  reaches(dailyNum, limitDaily) || reaches(monthlyNum, limitMonthly)

const claimed = (name: string, count: MemberBenefit['dailyNum'], limit: MemberBenefit['limitDaily'], each: number) =>
  `${name} ${num(count) * each} / ${num(limit) * each || 999}`

export interface BenefitView {
  rule: string
  validity: string
  /** The text of the button. Only a button with the text "领取" claims the benefit. */
  button?: string
  count?: string
}

export const CLAIM = '领取'

const levelButton = labels({ 1: '注册成功自动领取', 2: CLAIM }, '已领取')

export function levelBenefit(benefit: MemberBenefit, viewed: number, own: number): BenefitView {
  const { couponType, couponLimit = 0, couponRule = 0 } = benefit
  const { number, couponCycle, pattern, limitDaily, limitMonthly } = benefit
  const state = isUsedUp(benefit) ? '已领取' : levelButton(pattern)
  const each = num(number)
  return {
    rule: num(couponType) === 1 ? `满${couponLimit}享${couponRule}折` : amountOff(benefit),
    validity: `${each}张，${cycle(couponCycle)}`,
    button: viewed === 0 ? undefined : own < viewed ? '等级不足' : state,
    count: num(limitDaily)
      ? claimed('本日', benefit.dailyNum, limitDaily, each)
      : num(limitMonthly)
        ? claimed('本月', benefit.monthlyNum, limitMonthly, each)
        : undefined,
  }
}

export function paidBenefit(benefit: MemberBenefit, isPaidUser?: boolean): BenefitView {
  const { couponType, couponLimit = 0, number, limitDaily, dailyNum, limitMonthly, monthlyNum } = benefit
  const each = num(number)
  const isLimited = num(limitDaily) || num(limitMonthly)
  const isClaimable = isPaidUser && (isLimited || !(num(dailyNum) || num(monthlyNum)))
  const monthly = num(limitMonthly) ? `每月${each * num(limitMonthly)}张` : ''
  return {
    rule: num(couponType) === 1 ? `满${couponLimit}可使用` : amountOff(benefit),
    validity: num(limitDaily) ? `每天${limitDaily}张` : monthly,
    button: !isClaimable ? '不可领取' : isUsedUp(benefit) ? '已领完' : CLAIM,
    count: num(limitMonthly) ? claimed('本月', monthlyNum, limitMonthly, each) : undefined,
  }
}
