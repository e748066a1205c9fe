import { computed, shallowRef } from 'vue'
import { getCouponBagDetail, getUserCarrBalance } from '@/api/appApi'
import type { CouponPackage, CouponPackageDetail, Numeric } from '@/types'
import { num } from '@/utils/values'

/** A package with its prices and coupons, and what the member has to pay it with. */
export interface PackageOffer {
  bag: CouponPackage
  coupons: NonNullable<CouponPackageDetail['couponBagDetail']>
  balance: number
  integral: number
}

export const couponCount = ({ coupons }: PackageOffer): number =>
  coupons.reduce((sum, coupon) => sum + num(coupon.num), 0)

export async function findPackage(id?: Numeric | string): Promise<PackageOffer | undefined> {
  const purse = getUserCarrBalance().catch(() => ({ balance: undefined, integral: undefined }))
  const { data } = await getCouponBagDetail({ id })
  if (!data?.bag?.id) return undefined
  const { bag, couponBagDetail = [], priceList = [], limitStatus = bag.limitStatus } = data
  const { balance, integral } = await purse
  return {
    bag: { ...bag, priceList, limitStatus },
    coupons: couponBagDetail,
    balance: num(balance),
    integral: num(integral),
  }
}

/** The package whose popup is open. */
export function usePackagePopup() {
  const offer = shallowRef<PackageOffer>()
  const show = computed({ get: () => !!offer.value, set: open => !open && (offer.value = undefined) })
  return { offer, show }
}
