/*
 * Checks the reason given when a package can't be bought, and the wording of its price. The cases
 * vary one package that can be bought, under a stopped clock.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { CouponPackage, Sent } from '@/types'
import { packagePrice, priceText, unavailable } from './package'

// This time lies within the sale period of `sold`; the offset fixes the moment whatever the
// machine's time zone.
beforeEach(() => vi.useFakeTimers({ now: new Date('2026-06-15T12:00:00+08:00') }))
afterEach(() => vi.useRealTimers())

const sold: Sent<CouponPackage> = {
  getType: 2,
  surplus: '3',
  limitStatus: 2,
  startTime: '2026-06-01 00:00:00',
  endTime: '2026-06-30 00:00:00',
  priceList: [{ priceType: 1, money: 9.9 }],
}

// Cases that break two conditions fix the order of the checks: with nothing left and the limit
// reached, the package is sold out.
it.each<[Sent<CouponPackage>, string | undefined]>([
  [{}, undefined],
  [{ surplus: 0, limitStatus: 1 }, '已售罄'],
  [{ getType: 1, surplus: 0, limitStatus: 1 }, '已领完'],
  [{ getType: 1, limitStatus: 1 }, '已达领取上限'],
  [{ endTime: '2026-06-02 00:00:00' }, '活动已结束'],
  [{ startTime: '2026-06-16 00:00:00' }, '活动未开始'],
  [{ startTime: 'soon' }, '活动未开始'],
  [{ limitStatus: undefined }, '不可购买'],
  [{ priceList: [] }, '不可购买'],
  [{ getType: 1, priceList: [] }, undefined],
])('a coupon package that can’t be bought says why: %o, %s', (change, reason) => {
  expect(unavailable({ ...sold, ...change } as CouponPackage)).toBe(reason)
})

// In floating point 0.1 times 3 is 0.30000000000000004, so the first case needs the rounding.
it.each([
  [{ priceType: 1, money: 0.1, integral: 5 }, 3, '￥0.3元'],
  [{ priceType: '2', money: 9, integral: '200' }, 2, '400积分'],
  [{ priceType: 3, money: '9.9', integral: 200 }, 1, '￥9.9元+200积分'],
])('a coupon package shows its price in money, points or both: %o for %i costs %s', (price, number, text) => {
  expect(priceText(price as never, number)).toBe(text)
})

it('a coupon package with several prices shows the first of them', () => {
  const priceList = [{ priceType: 2, integral: 100 }, { priceType: 1, money: 5 }, { priceType: 3 }]
  expect(packagePrice({ ...sold, priceList } as never)).toBe('100积分起')
})
