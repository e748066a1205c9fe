/*
 * Loads a package and joins its separately sent prices and coupons into one offer.
 */
import { getCouponBagDetail } from '@/api/appApi'
import type { CouponPackage, CouponPackageDetail, Numeric } from '@/types'
import { listOf, num } from '@/utils/values'

/** A package with its prices and coupons. */
export interface PackageOffer {
  bag: CouponPackage
  coupons: NonNullable<CouponPackageDetail['couponBagDetail']>
}

/**
 * Adds up pieces, not entries: two coupons with `num` 2 and 3 count as 5.
 */
export const couponCount = ({ coupons }: PackageOffer): number =>
  coupons.reduce((sum, coupon) => sum + num(coupon.num), 0)

export async function findPackage(id?: Numeric | string): Promise<PackageOffer | undefined> {
  const { data } = await getCouponBagDetail({ id })
  if (!data?.bag?.id) return undefined
  // The bag's own `limitStatus` serves only when the answer's is undefined.
  const { bag, couponBagDetail, priceList, limitStatus = bag.limitStatus } = data
  return { bag: { ...bag, priceList: listOf(priceList), limitStatus }, coupons: listOf(couponBagDetail) }
}
