/*
 * Checks the worth, name, condition and period that `cartOffer` gives a shop's coupon in the cart.
 */
import { expect, test } from 'vitest'
import type { MallStoreCoupon, Sent } from '@/types'
import { cartOffer } from './offers'

// Zero decimals go only if both are zero, as 10.00 and 10.50 show. Type 3 has no fixed value, so
// its highest one is shown.
test.each<[Sent<MallStoreCoupon>, string]>([
  [{ couponType: 1, publishValue: '10.00' }, '¥10'],
  [{ couponType: 1, publishValue: '10.50' }, '¥10.50'],
  [{ couponType: 2, publishValue: 8 }, '8.0折'],
  [{ couponType: 3, randomMax: '30.00' }, '¥30'],
])('a coupon in the cart shows what it is worth: %j shows %s', (coupon, worth) => {
  const period = { effectiveStart: '2026-01-01', effectiveEnd: '2026-03-31' }
  const told = { ...coupon, ...period, couponContent: '满80元可用', useTypeValue: '全店可用' }
  const { face } = cartOffer(told as MallStoreCoupon)
  const { sign = '', amount, unit = '' } = face.value!
  expect(`${sign}${amount}${unit}`).toBe(worth)
  expect(face).toMatchObject({ name: '全店可用', conditions: ['满80元可用'], period: '2026-01-01~2026-03-31' })
})
