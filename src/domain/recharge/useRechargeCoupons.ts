import { ref, shallowRef } from 'vue'
import { getUserCoupons } from '@/api/appApi'
import { tellFailure } from '@/platform/feedback'
import type { CardAccount, RechargeCoupon } from '@/types'
import { latest } from '@/utils/latest'
import { listOf } from '@/utils/values'

/** The coupons that go with an amount. Until those of a changed amount have come there are none. */
export function useRechargeCoupons() {
  const coupons = shallowRef<RechargeCoupon[]>([])
  const coupon = shallowRef<RechargeCoupon>()
  const isAsking = ref(false)
  const newest = latest()

  function take(found: RechargeCoupon[], keepsChoice = false) {
    const isTakenOut = coupons.value.length > 0 && !coupon.value
    const chosen = found.find(({ id }) => id === coupon.value?.id)
    coupons.value = found
    coupon.value = keepsChoice && (isTakenOut || chosen) ? chosen : found[0]
    isAsking.value = false
  }

  /** `keepsChoice`: for the same amount once more. */
  async function ask(amount: number, accountid: CardAccount['id'] | string, keepsChoice = false) {
    if (!keepsChoice) take([])
    isAsking.value = amount > 0
    try {
      await newest(
        amount > 0 ? getUserCoupons({ type: 2, mount: amount, accountid }) : Promise.resolve({ data: [] }),
        ({ data }) => take(listOf(data), keepsChoice),
      )
    } catch (failure) {
      isAsking.value = false
      tellFailure(failure, '优惠券查询失败')
    }
  }

  return { coupons, coupon, isAsking, ask }
}
