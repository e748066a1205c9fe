import { until, useTimeoutFn } from '@vueuse/core'
import { computed, ref, shallowRef, type Ref } from 'vue'
import { getUserCoupons } from '@/api/appApi'
import { tellFailure } from '@/platform/feedback'
import type { CardAccount, RechargeCoupon } from '@/types'
import { lookUp, PATIENCE } from '@/utils/failures'
import { latest } from '@/utils/latest'
import { listOf } from '@/utils/values'

/** The `id` of a coupon; `false` for a member who wants none. */
export type ChosenCoupon = RechargeCoupon['id'] | false

/**
 * The coupons that the member can use for a recharge. When the amount changes, the list is empty until the new coupons
 * have loaded. If they arrive during a recharge, they appear only after it, since it was sent without them.
 */
export function useRechargeCoupons(isRecharging: () => boolean, choice: Ref<ChosenCoupon> = ref()) {
  const coupons = shallowRef<RechargeCoupon[]>([])
  const coupon = computed({
    get: () => coupons.value.find(({ id }) => id === choice.value),
    set: chosen => (choice.value = chosen ? chosen.id : false),
  })
  const isAsking = ref(false)
  const newest = latest()
  /** After five seconds, the member may go on without coupons. */
  const patience = useTimeoutFn(() => (isAsking.value = false), PATIENCE, { immediate: false })

  function take(found: RechargeCoupon[], keepsChoice = false) {
    coupons.value = found
    if (!keepsChoice || (choice.value !== false && !coupon.value)) choice.value = found[0]?.id
    isAsking.value = false
  }

  /** Loads the coupons for an amount. `keepsChoice`: the amount hasn't changed, so the member's choice stays. */
  async function ask(amount: number, accountid: CardAccount['id'] | string, keepsChoice = false) {
    if (!keepsChoice) take([])
    isAsking.value = amount > 0
    patience.start()
    async function find() {
      if (amount <= 0) return []
      const { data } = await lookUp(() => getUserCoupons({ type: 2, mount: amount, accountid }))
      await until(isRecharging).toBe(false)
      return listOf(data)
    }
    try {
      await newest(find(), found => take(found, keepsChoice))
    } catch (failure) {
      isAsking.value = false
      tellFailure(failure, '优惠券查询失败')
    }
  }

  return { coupons, coupon, isAsking, ask }
}
