/*
 * Checks the texts and numbers that a member sees about levels and coupons. The cases give plain
 * objects to the functions of `benefits` and compare only the fields they name, so each row shows
 * just what its input decides.
 */
import { describe, expect, it } from 'vitest'
import type { MemberBenefit, MemberLevel, Sent } from '@/types'
import { levelBenefit, levelOf, levelProgress, paidBenefit } from './benefits'

// Only the first two characters count: 黄金 is at index 2 of `levelNames`, and 钻石 isn't in it.
it.each([
  [undefined, 0],
  ['黄金会员', 2],
  ['钻石会员', -1],
])('a member’s level is known by its name: %s', (grade, level) => expect(levelOf(grade)).toBe(level))

describe('a member reads how many points the next level takes', () => {
  const levels: Sent<MemberLevel>[] = [{ growthNum: 0 }, { growthNum: 1000 }, { growthNum: 3000 }]
  // With 600 points on the way to 3000, the share is 0.2, which makes 1 of 5 stars and leaves 2400
  // points. 1200 of 1000 points are capped at a share of 1. The highest level has no next one, so
  // it shows no stars.
  it.each([
    { viewed: 0, own: 0, points: 0, stars: 0, share: 0, hint: '还差1000积分即可升级至白银会员' },
    { viewed: 0, own: 0, points: 1200, stars: 5, share: 1, hint: '还差0积分即可升级至白银会员' },
    { viewed: 1, own: 0, points: 600, stars: 1, share: 0.2, hint: '还差2400积分即可升级至黄金会员' },
    { viewed: 0, own: 1, points: 1500, stars: 5, share: 1, hint: '已到达更高等级' },
    { viewed: 2, own: 2, points: 9999, stars: 0, share: 1, hint: '当前已到达最高等级' },
  ])('looking at level $viewed with $points points', ({ viewed, own, points, ...expected }) =>
    expect(levelProgress(levels as MemberLevel[], viewed, own, points)).toMatchObject(expected),
  )
})

describe('a member can claim only the coupons of their own level', () => {
  const coupon: Sent<MemberBenefit> = {
    couponType: 0,
    couponLimit: 50,
    couponRule: 5,
    number: 3,
    pattern: 2,
    limitDaily: 2,
    dailyNum: 0,
  }
  // Counts are claims times coupons per claim: a limit of 2 claims with 3 coupons each gives 6. At
  // level 0 there is no button, whatever the member's own level.
  it.each([
    [{}, 1, 1, { rule: '满50减5元', validity: '3张，当日有效', button: '领取', count: '本日 0 / 6' }],
    [{ dailyNum: '2' }, 1, 1, { button: '已领取', count: '本日 6 / 6' }],
    [{ pattern: 1, limitDaily: 0 }, 1, 1, { button: '注册成功自动领取', count: undefined }],
    [{}, 2, 1, { button: '等级不足' }],
    [{}, 0, 1, { button: undefined }],
  ])('%o, seen at level %i by a member of level %i', (change, viewed, own, expected) =>
    expect(levelBenefit({ ...coupon, ...change } as MemberBenefit, viewed, own)).toMatchObject(expected),
  )
})

// Each claim gives 2 coupons, so 4 claims a month make 8. Reaching either limit uses the benefit
// up, even if `validity` names the other one. Without limits, a single earlier claim rules out
// another.
it.each([
  [{ limitMonthly: 4 }, true, { button: '领取', validity: '每月8张', count: '本月 0 / 8' }],
  [{ limitMonthly: 4, monthlyNum: 4 }, true, { button: '已领完', count: '本月 8 / 8' }],
  [{ limitDaily: 1, limitMonthly: 4, monthlyNum: 4 }, true, { button: '已领完', validity: '每天1张' }],
  [{ monthlyNum: 1 }, true, { button: '不可领取' }],
  [{ limitMonthly: 4 }, false, { button: '不可领取' }],
])(
  'only members who have paid can claim the coupons of a paid membership: %o, paid %s',
  (change, isPaidUser, expected) =>
    expect(
      paidBenefit(
        { couponType: 1, couponLimit: 30, number: 2, ...change } as Sent<MemberBenefit> as MemberBenefit,
        isPaidUser,
      ),
    ).toMatchObject(expected),
)
