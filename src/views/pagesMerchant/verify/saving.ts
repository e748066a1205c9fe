import type { PresentedCoupon } from '@/types'
import { roundMoney } from '@/utils/money'
import { num } from '@/utils/values'

const [AMOUNT, RATE, GOODS, SERVICE] = [0, 1, 2, 3]

/** Whether a coupon is for goods or a service, so that the staff needn't enter the bill. */
export const needsNoBill = ({ preferentialType }: PresentedCoupon): boolean =>
  [GOODS, SERVICE].includes(num(preferentialType, NaN))

/** The rate that stands for the full price. With a rate of 8, the customer pays 80 %. */
const WHOLE = 10

/** The amount that a coupon takes off a bill, at most the whole bill. */
export function savingOn(coupon: PresentedCoupon, bill: number): number {
  const kind = num(coupon.preferentialType, NaN)
  if (bill < num(coupon.limitAmount)) return 0
  if (kind === AMOUNT) return Math.min(num(coupon.couponValue), bill)
  if (kind !== RATE) return 0
  return Math.min(
    roundMoney(bill - (bill * num(coupon.discountRule, WHOLE)) / WHOLE),
    num(coupon.discountLimit) || Infinity,
  )
}
