/*
 * Checks the saving for coupons with a fixed amount, with a rate and of other types, with numbers
 * given both as strings and as numbers.
 */
import { expect, test } from 'vitest'
import type { PresentedCoupon, Sent } from '@/types'
import { savingOn } from './saving'

const reduction = { preferentialType: '0', limitAmount: '100', couponValue: '5' }
const rate = { preferentialType: 1, limitAmount: 100, discountRule: 8, discountLimit: '20' }

// At rate 8, a bill of 120 saves 24, which a limit of 20 cuts to 20; a limit of 0 means none. At
// 8.5, 100.3 saves 15.045, rounded to 15.05.
test.each<[Sent<PresentedCoupon>, number, number]>([
  [reduction, 99.99, 0],
  [reduction, 100, 5],
  [{ preferentialType: 0, couponValue: 5 }, 3, 3],
  [rate, 50, 0],
  [rate, 120, 20],
  [{ ...rate, discountLimit: 0 }, 120, 24],
  [{ ...rate, discountRule: '8.5', discountLimit: undefined }, 100.3, 15.05],
  [{ ...rate, discountRule: undefined }, 120, 0],
  [{ preferentialType: 2, couponValue: 5 }, 100, 0],
  [{ couponValue: 5 }, 100, 0],
])('a clerk sees how much a coupon takes off a bill: %j on %d yuan saves %d', (coupon, bill, saving) => {
  expect(savingOn(coupon as PresentedCoupon, bill)).toBe(saving)
})
