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

  function take(found: RechargeCoupon[]) {
    coupons.value = found
    coupon.value = found[0]
    isAsking.value = false
  }

  async function ask(amount: number, accountid: CardAccount['id'] | string) {
    take([])
    isAsking.value = amount > 0
    try {
      await newest(
        amount > 0 ? getUserCoupons({ type: 2, mount: amount, accountid }) : Promise.resolve({ data: [] }),
        ({ data }) => take(listOf(data)),
      )
    } catch (failure) {
      isAsking.value = false
      tellFailure(failure, '优惠券查询失败')
    }
  }

  return { coupons, coupon, isAsking, ask }
}
