import { watch } from 'vue'
import { useKept } from '@/runtime'
import { useRootStore } from '@/store'
import type { UsableCoupon } from '@/types'
import { textOf } from '@/utils/values'

export interface MealForm {
  orderType: number
  phone: string
  remark: string
  /** Absent when the member comes soon. */
  mealTime?: { day: string; time: string }
  coupon?: UsableCoupon
  payName?: string
}

/** What the member says of an order. Some phones drop the page while another app takes the payment. */
export const useMealForm = (orderType: number) =>
  useKept<MealForm>('mealForm', () => ({ orderType, phone: textOf(useRootStore().vuex_user.phone), remark: '' }))

/** Lets the form know how its meal is to be paid. */
export function keepPayName(form: MealForm, payment: { payName: string }): void {
  payment.payName = form.payName ?? payment.payName
  watch(
    () => payment.payName,
    chosen => (form.payName = chosen),
  )
}
