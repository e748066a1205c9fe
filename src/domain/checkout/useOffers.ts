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
  /** The order for which they are asked. */
  order: () => object
  price: () => Readable
  /** Whether the promotion still counts once a coupon is applied. */
  both?: boolean
}

/** What makes an order cheaper: one coupon of the member's choice, and the first promotion. */
export function useOffers(form: MealForm, { order, price, both }: Terms) {
  /** Absent until they have come, which takes another question where one has failed. */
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

  /** Asks for them once. Without an answer in time the order goes without, until it is asked again. */
  const find = () => (finding ??= findNow())

  /** They may have changed since, such as a coupon that was spent on another phone. */
  function findAnew() {
    finding = undefined
    return find()
  }

  /** The promotion as far as it counts. */
  const counted = computed(() => (both || !coupon.value ? promotion.value : undefined))
  const payAmount = computed(() => {
    const reduction = num(coupon.value?.discount) + num(counted.value?.discount)
    return Math.max(0, roundMoney(num(price()) - reduction))
  })
  /** What the amount is reduced by. */
  const reasons = computed(() => [counted.value?.promotionName, coupon.value?.couponName].filter(Boolean).join('、'))

  /** Applies a coupon, or takes it off again. False when the order is too small for it. */
  function toggle(chosen: UsableCoupon): boolean {
    const fits = num(chosen.couponLimit) <= num(price())
    if (!fits) toast(`订单金额小于最小使用门槛${chosen.couponLimit}元`)
    else coupon.value = chosen === coupon.value ? undefined : chosen
    return fits
  }

  /** What the pay request says of them. */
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
