import { convenienceCouponFace, type CouponFace } from '@/domain/coupon'
import { promotionTypeFilter } from '@/domain/promotion'
import type { PointsCoupon } from '@/types'
import { numeric } from '@/utils/values'

/** How coupons are asked for, and what comes back with none of them. */
export const [UNUSED, USED, EXPIRED] = [0, 1, 2]

/** What a coupon of the points shop shows. It is named after its promotion. */
export const pointsCouponFace = ({ rules, ...coupon }: PointsCoupon, useStatus = UNUSED): CouponFace =>
  convenienceCouponFace({
    ...coupon,
    couponName: `${promotionTypeFilter(rules?.saleType)}券`,
    useStatus: undefined,
    status: numeric(useStatus),
  })
