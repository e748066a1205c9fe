import { getOrderBaseInfoApi } from '@/api/lzApi'
import { forgetUnsaved, menuCart, type FoodOrder } from '@/domain/cart'
import { openPayments, payState, type ChannelEntry } from '@/domain/pay'
import { openUrl, pageUrl, useIsHere } from '@/runtime'
import type { FoodOrderRecord } from '@/types'
import { num } from '@/utils/values'

/** The server takes what is paid out of its cart. */
function forgetBought({ bill }: ChannelEntry<FoodOrder>) {
  if (!bill) return
  menuCart.forget(bill.goodsInfo)
  forgetUnsaved(bill.goodsInfo)
}

/** Dishes and tables, whose payments nobody has heard of yet. */
export const mealPayments = openPayments('meal', '订单', '支付', forgetBought)

/** What has become of an order that can't be paid any more: a refund, or its time was up. */
const OVER = [4, 5, 6]
export const isOver = ({ status }: FoodOrderRecord): boolean => OVER.includes(num(status))

/** An order that is ready or handed over has been paid, however fast the kitchen was. */
const mealPayState = ({ status, deliveryCode }: FoodOrderRecord) =>
  num(status) === 3 || (num(status) === 2 && deliveryCode) ? 'paid' : payState(status)

export async function findMeal(orderno: string) {
  const { orderBase: order = {}, msg } = await getOrderBaseInfoApi({ orderno })
  return { state: mealPayState(order), order, msg }
}

/** Whether a payment has counted of which the member learns only now. What it has bought is in no cart any more. */
export async function hasPaidMeal(show?: (url: string) => unknown): Promise<boolean> {
  const found = await mealPayments.findPaid(async ({ orderno }) => {
    const meal = await findMeal(orderno)
    // An order that waits may still be paid, and the next payment of the same dishes takes it.
    return meal.state === 'unpaid' && !isOver(meal.order) ? undefined : meal
  })
  if (!found) return false
  await show?.(pageUrl('pagesLz/order/detail', { orderno: found.order.orderno }))
  return true
}

/** For pages with a cart: leads to a meal that was paid without the member knowing it. */
export function useEarlierMeals(): () => Promise<boolean> {
  const isHere = useIsHere()
  return () => hasPaidMeal(url => isHere() && openUrl(url))
}
