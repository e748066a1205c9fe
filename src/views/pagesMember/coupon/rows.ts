import {
  convenienceCouponFace,
  cooperationCouponFace,
  cooperationKind,
  cooperationPeriod,
  cooperationThreshold,
  type CouponFace,
  GIFT,
  memberCouponFace,
  OTHER_GOODS,
  PARTNER,
  shopCouponNotes,
  standardNotes,
} from '@/domain/coupon'
import { pageUrl } from '@/runtime'
import { edition } from '@/settings'
import type { ConvenienceCoupon, CooperationCoupon, Coupon } from '@/types'
import { num } from '@/utils/values'

/** A coupon in the list of the wallet. */
export interface CouponRow {
  key: string
  face: CouponFace
  /** The page that a tap opens. */
  url: string
  notes?: { title: string; lines: string[] }[]
  canBeGiven?: boolean
  /** The code that the member shows at the counter. It opens in a popup of the list. */
  code?: { code: string | number; title: string; text: string }
  /** The page where the member can use the coupon. Only some editions of the app have a button for it. */
  useUrl?: string
}

const OF_STORE = 1

function memberUrl({ pattern, couponResource, ucid, id }: Coupon): string {
  if (num(pattern) === GIFT) return pageUrl('pagesMember/gift/writeoff', { ucid })
  if (num(pattern) === OTHER_GOODS && num(couponResource) === OF_STORE)
    return pageUrl('pagesMember/coupon/shopDetail', { ucid: id, isService: 1 })
  return pageUrl('pagesMember/coupon/detail', { ucid })
}

const memberRow = (coupon: Coupon): CouponRow => ({
  key: `card${coupon.ucid}`,
  face: memberCouponFace(coupon),
  url: memberUrl(coupon),
  canBeGiven: num(coupon.isgive) === 1,
})

export function storeRow(coupon: ConvenienceCoupon): CouponRow {
  const { id, couponId, couponExplain } = coupon
  return {
    key: `store${id}`,
    face: convenienceCouponFace(coupon),
    url: pageUrl('pagesMember/coupon/shopDetail', { ucid: id, isService: 1 }),
    notes: shopCouponNotes({ couponExplain }),
    useUrl: edition.opensStoreCoupons ? pageUrl('pagesShop/product/couponList', { couponId }) : undefined,
  }
}

export function partnerRow(coupon: CooperationCoupon): CouponRow {
  const { id, ucid, type, code, remark } = coupon
  return {
    key: `partner${id || ucid}`,
    face: cooperationCouponFace(coupon),
    url: pageUrl('pagesMember/coupon/shopDetail', { ucid: id || ucid, isService: 2 }),
    notes: [
      {
        title: '使用说明：',
        lines: remark ? [remark] : [...standardNotes(), `有效期限：${cooperationPeriod(coupon)}`],
      },
    ],
    code: code ? { code, title: cooperationKind(type), text: cooperationThreshold(coupon) } : undefined,
    useUrl: edition.opensPartnerCoupons ? pageUrl('pagesExtras/periphery/index') : undefined,
  }
}

/** The list of all coupons mixes those of the member's card with those of partners. */
export const couponRow = (coupon: Coupon & CooperationCoupon): CouponRow =>
  num(coupon.pattern) === PARTNER ? partnerRow(coupon) : memberRow(coupon)
