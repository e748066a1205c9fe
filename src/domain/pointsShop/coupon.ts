import { convenienceCouponFace, type CouponFace } from '@/domain/coupon'
import { promotionTypeFilter } from '@/domain/promotion'
import type { PointsCoupon, PointsCouponOffer } from '@/types'
import { num, numeric } from '@/utils/values'

/** The values of `useStatus` in a request for coupons. The answer doesn't tell the `useStatus` of its coupons. */
export const [UNUSED, USED, EXPIRED] = [0, 1, 2]

/** What a coupon of the points shop shows. It is named after its promotion. */
export const pointsCouponFace = ({ rules, ...coupon }: PointsCoupon, useStatus = UNUSED): CouponFace =>
  convenienceCouponFace({
    ...coupon,
    couponName: `${promotionTypeFilter(rules?.saleType)}券`,
    useStatus: undefined,
    status: numeric(useStatus),
  })

const [RATE, WITHOUT_THRESHOLD] = [2, 3]

/** The discount of a coupon that the member can claim, as a short text. */
export function offerText({ couponType, progress, money }: PointsCouponOffer): string {
  if (num(couponType) === WITHOUT_THRESHOLD) return '无门槛'
  return num(couponType) === RATE ? `${num(money)}折` : `满${num(progress)}减${num(money)}`
}

export function offerFace({ type, couponType, money, progress, ...offer }: PointsCouponOffer): CouponFace {
  const { timeType, start = '', end = '', isReceive, unReceiveCount } = offer
  const isRate = num(couponType) === RATE
  const worth = `${num(money)}${isRate ? '折' : '元'}`
  return {
    ...convenienceCouponFace({ type, couponType, money, progress }),
    name: `${worth}${promotionTypeFilter(couponType)}券`,
    conditions: [
      num(couponType) === WITHOUT_THRESHOLD ? '无门槛使用' : `满${num(progress)}元可用`,
      num(isReceive) ? '' : `可领${num(unReceiveCount)}张`,
    ].filter(Boolean),
    period: num(timeType) === 2 ? `${start}至${end}` : `领取${start}小时后，${end}小时内有效`,
  }
}
