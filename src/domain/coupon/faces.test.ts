/*
 * Feeds small coupon records to the functions that word a coupon, and compares worth, conditions,
 * state and validity with the exact texts. Each kind of coupon has its own fields and status
 * codes, which the table brings down to one common face.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it } from 'vitest'
import type { ConvenienceCoupon, CooperationCoupon, Coupon, CouponRule, FoodCoupon, MallCoupon, Sent } from '@/types'
import {
  closedText,
  convenienceCouponFace,
  cooperationCouponFace,
  type CouponFace,
  foodCouponFace,
  mallCouponFace,
  memberCouponFace,
  ruleText,
  validityText,
} from '.'

beforeEach(() => setActivePinia(createPinia()))

/**
 * The casts let a case list just the fields that matter to it.
 */
const member = (coupon: Sent<Coupon>) => memberCouponFace(coupon as Coupon)
const partner = (coupon: Sent<CooperationCoupon>) => cooperationCouponFace(coupon as CooperationCoupon)
const store = (coupon: Sent<ConvenienceCoupon>) => convenienceCouponFace(coupon as ConvenienceCoupon)
const food = (coupon: Sent<FoodCoupon>) => foodCouponFace(coupon as FoodCoupon)
const mall = (coupon: Sent<MallCoupon>) => mallCouponFace(coupon as MallCoupon)

/**
 * `join` turns a missing sign or unit into nothing, so `8` with `元` gives `8元`. A face without a
 * value gives undefined.
 */
const worth = ({ value }: CouponFace) => value && [value.sign, value.amount, value.unit].join('')

// The faces are made while the table is built, before `beforeEach` runs, so an error in one of
// them stops the whole file. Some cases fix a precedence or an edge: a coupon that is both used
// and expired counts as used, and 5 uses less 2 leave 3. An amount of 0 still shows as `￥0` for a
// store coupon, but a freight coupon of 0 shows no value. Status 1 means usable for a mall coupon,
// but later for a food coupon.
it.each<[string, CouponFace, string | undefined, string[], CouponFace['state']]>([
  [
    'amount',
    member({ pattern: 1, rules: [{ type: 1, useMount: '100', subMount: 8 }] }),
    '8元',
    ['满100元可使用'],
    'usable',
  ],
  [
    'rate by pieces',
    member({ pattern: 2, thresholdType: 2, rules: [{ type: 2, useMount: 3, subMount: '8.5' }] }),
    '8.5折',
    ['满3量可使用'],
    'usable',
  ],
  [
    'used and expired',
    member({ pattern: 3, isuse: 1, valid: 0, canusecount: 5, usercount: 2 }),
    undefined,
    ['不限制', '已使用2次 剩余可使用次数:3次'],
    'used',
  ],
  [
    'general',
    member({
      pattern: 0,
      rules: [
        { pattern: 1, type: 1, useMount: 50, subMount: 5 },
        { pattern: 3, type: 3, subMount: 10 },
      ],
    }),
    undefined,
    ['油气满50元减5元，充值满0元送10元'],
    'usable',
  ],
  ['partner rate', partner({ type: 2, discount: 8.5, status: '3' }), '8.5折', [], 'expired'],
  ['partner exchange', partner({ type: 3, discount: 9, status: 1 }), undefined, ['无门槛使用'], 'usable'],
  ['store', store({ money: 0, progress: 20, useStatus: 2 }), '￥0', ['满20.00元可用'], 'expired'],
  [
    'food rate',
    food({ useStatus: 1, coupon: { preferentialType: 1, discountRule: 8 } }),
    '8折',
    ['满0元可用'],
    'later',
  ],
  ['food exchange', food({ useStatus: 0, coupon: { preferentialType: 2 } }), undefined, ['满0元可用'], 'usable'],
  ['mall rate', mall({ useState: 1, couponType: 2, publishValue: 8 }), '8.0折', [], 'usable'],
  ['mall freight', mall({ useState: 2, couponType: 4, publishValue: 5 }), '¥5', [], 'used'],
  ['mall free freight', mall({ useState: 1, couponType: 4, publishValue: 0 }), undefined, [], 'usable'],
])(
  'a coupon shows its worth, its conditions and whether it can still be used: %s',
  (_, face, value, conditions, state) => {
    expect(worth(face)).toBe(value)
    expect(face.conditions).toEqual(conditions)
    expect(face.state).toBe(state)
  },
)

it('a coupon says from which amount it counts, and for how long', () => {
  // Both times are in milliseconds: 1,800,000 / 3,600,000 is 0.5 hours until the coupon starts,
  // and 7,200,000 / 3,600,000 is 2 hours of validity.
  const coupon = { thresholdType: 0, usetype: 2, usableTime: 1_800_000, use_time: 7_200_000 } as Sent<Coupon> as Coupon
  const rule = { type: 2, useMount: 100, subMount: 8 } as Sent<CouponRule> as CouponRule
  expect(ruleText(coupon, rule)).toBe('满100元（该金额为实际付款金额）打8折')
  expect(validityText(coupon)).toBe('领取优惠券0.5 小时后起 2 小时之内有效。')
})

// Type 1 counts days of the week, with 7 as Sunday, and type 2 days of the month. The first case
// has a `cardid` and gives no text despite its closed day. With `times`, the date is cut off and
// the hours follow the day. The gap after the colon is two non-breaking spaces, which ordinary
// ones wouldn't match.
it.each<[Sent<Coupon>, string | undefined]>([
  [{ cardid: 88, unavailabletype: 1, unavailabletime: '1' }, undefined],
  [{ unavailabletype: 1, unavailabletime: '1,7' }, '不可用时间时段：每周的:\u00a0\u00a0星期一,星期日'],
  [{ unavailabletype: 2, unavailabletime: '1,15' }, '不可用时间时段：每月的:\u00a0\u00a01日,15日'],
  [
    { unavailabletype: 2, times: [{ number: 3, starttime: '2026-01-01 08:00:00', endtime: '2026-01-01 12:00:00' }] },
    '不可用时间时段：每月的:\u00a0\u00a03日 08:00:00-12:00:00',
  ],
  [{ unavailabletype: 1 }, '不可用时间时段：无'],
])('a coupon says on which days it can’t be used: %o', (coupon, text) =>
  expect(closedText(coupon as Coupon)).toBe(text),
)
