import { computed, ref, toRef } from 'vue'
import { getOrderUsableActivityApi } from '@/api/lzApi'
import { toast } from '@/platform/feedback'
import type { OrderPromotion, UsableCoupon } from '@/types'
import { optional } from '@/utils/failures'
import { latest } from '@/utils/latest'
import { roundMoney } from '@/utils/money'
import { listOf, num, type Readable } from '@/utils/values'
import type { MealForm } from './useMealForm'

interface Terms {
  /** The order that the coupons and promotions are for. */
  order: () => object
  price: () => Readable
  /** True when the promotion also applies together with a coupon. */
  both?: boolean
}

/** What makes an order cheaper: a coupon that the member chooses, and the first promotion in the order's list. */
export function useOffers(form: MealForm, { order, price, both }: Terms) {
  /** Undefined until the coupons are loaded. If loading fails, `find` has to be called again. */
  const coupons = ref<UsableCoupon[]>()
  const coupon = toRef(form, 'coupon')
  const promotion = ref<OrderPromotion>()

  const newest = latest()
  let finding: Promise<void> | undefined

  async function findNow() {
    const answer = newest(
      getOrderUsableActivityApi(order()),
      ({ data }) => {
        coupons.value = listOf(data?.coupons)
        coupon.value &&= coupons.value.find(({ entityCode }) => entityCode === coupon.value?.entityCode)
        promotion.value = listOf(data?.promotions)[0]
      },
      () => !coupons.value,
    )
    const isAnswered = await optional(answer.then(() => true))
    if (!isAnswered) finding = undefined
  }

  /** Loads coupons and promotions once. If they don't come soon, resolves without them; the next call tries again. */
  const find = () => (finding ??= findNow())

  /** Loads coupons and promotions again: a coupon may have been spent on another phone meanwhile. */
  function findAnew() {
    finding = undefined
    return find()
  }

  /** The promotion, unless the chosen coupon takes its place. */
  const counted = computed(() => (both || !coupon.value ? promotion.value : undefined))
  const payAmount = computed(() => {
    const reduction = num(coupon.value?.discount) + num(counted.value?.discount)
    return Math.max(0, roundMoney(num(price()) - reduction))
  })
  /** The names of the promotion and the coupon that reduce the amount. */
  const reasons = computed(() => [counted.value?.promotionName, coupon.value?.couponName].filter(Boolean).join('、'))

  /** Applies a coupon, or takes it off again. False when the order is too small for it. */
  function toggle(chosen: UsableCoupon): boolean {
    const fits = num(chosen.couponLimit) <= num(price())
    if (!fits) toast(`订单金额小于最小使用门槛${chosen.couponLimit}元`)
    else coupon.value = chosen === coupon.value ? undefined : chosen
    return fits
  }

  /** Coupon and promotion as fields of the pay request. */
  const sent = () => ({
    ...(coupon.value && {
      couponInfo: [
        {
          couponName: coupon.value.couponName,
          couponCode: coupon.value.entityCode,
          discount: coupon.value.discount,
        },
      ],
    }),
    ...(promotion.value && { promotionInfo: [promotion.value] }),
  })

  return { coupons, coupon, payAmount, reasons, find, findAnew, toggle, sent }
}

export type Offers = ReturnType<typeof useOffers>
