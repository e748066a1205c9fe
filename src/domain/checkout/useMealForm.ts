import { watch } from 'vue'
import { useKept } from '@/runtime'
import { useRootStore } from '@/store'
import type { UsableCoupon } from '@/types'
import { textOf } from '@/utils/values'

export interface MealForm {
  orderType: number
  phone: string
  remark: string
  /** The time that the member has set. Undefined before that, or if they have chosen to come as soon as possible. */
  mealTime?: { day: string; time: string }
  coupon?: UsableCoupon
  payName?: string
}

/** The member's entries for an order. They outlast a reload: phones may drop the page while a pay app is open. */
export const useMealForm = (orderType: number) =>
  useKept<MealForm>('mealForm', () => ({ orderType, phone: textOf(useRootStore().vuex_user.phone), remark: '' }))

/** Keeps the chosen way to pay in the form, and takes it from there after a reload. */
export function keepPayName(form: MealForm, payment: { payName: string }): void {
  payment.payName = form.payName ?? payment.payName
  watch(
    () => payment.payName,
    chosen => (form.payName = chosen),
  )
}
