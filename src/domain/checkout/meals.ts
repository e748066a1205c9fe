import { getOrderBaseInfoApi } from '@/api/lzApi'
import { forgetUnsaved, menuCart, type FoodOrder } from '@/domain/cart'
import { openPayments, payState, type ChannelEntry } from '@/domain/pay'
import { openUrl, pageUrl, useIsHere } from '@/runtime'
import type { FoodOrderRecord } from '@/types'
import { num } from '@/utils/values'

/** Dishes and tables, whose payments nobody has heard of yet. */
export const mealPayments = openPayments<ChannelEntry<FoodOrder>>('meal', '订单', '支付')

/** An order that is ready or handed over has been paid, however fast the kitchen was. */
const mealPayState = ({ status, deliveryCode }: FoodOrderRecord) =>
  num(status) === 3 || (num(status) === 2 && deliveryCode) ? 'paid' : payState(status)

export async function findMeal(orderno: string) {
  const { orderBase: order = {}, msg } = await getOrderBaseInfoApi({ orderno })
  return { state: mealPayState(order), order, msg }
}

/** The server has taken what is paid out of its cart. */
export function forgetBought({ goodsInfo }: Pick<FoodOrder, 'goodsInfo'>): void {
  menuCart.forget(goodsInfo)
  forgetUnsaved(goodsInfo)
}

/** Those whose orders wait to be paid. The next payment of the same dishes takes the order. */
const unpaid = new Set<number>()

/** Whether a payment has counted of which the member learns only now. What it has bought is in no cart any more. */
export async function hasPaidMeal(show?: (url: string) => unknown): Promise<boolean> {
  const found = await mealPayments.findPaid(
    async ({ id, orderno }) => {
      const meal = await findMeal(orderno)
      if (meal.state !== 'unpaid') return meal
      unpaid.add(id)
    },
    mealPayments.all().filter(({ id }) => !unpaid.has(id)),
  )
  if (!found) return false
  if (found.payment.bill) forgetBought(found.payment.bill)
  await show?.(pageUrl('pagesLz/order/detail', { orderno: found.order.orderno }))
  return true
}

/** For pages with a cart: leads to a meal that was paid without the member knowing it. */
export function useEarlierMeals(): () => Promise<boolean> {
  const isHere = useIsHere()
  return () => hasPaidMeal(url => isHere() && openUrl(url))
}
