import { getOrderBaseInfoApi } from '@/api/lzApi'
import { forgetUnsaved, lineKey, menuCart, saveToServer, type CartLine, type FoodOrder } from '@/domain/cart'
import { channelPayments, payState, type PayState } from '@/domain/pay'
import { toast } from '@/platform/feedback'
import { openUrl, pageUrl, useIsHere } from '@/runtime'
import type { FoodOrderRecord } from '@/types'
import { appEvents, useAppEvent } from '@/utils/events'
import { num } from '@/utils/values'

/** States of an order that can't be paid any more: being refunded, refunded, closed. */
const OVER = [4, 5, 6]

/** Orders that are ready or handed over count as paid, too: a fast kitchen may be done before the app looks. */
function mealPayState({ status, deliveryCode }: FoodOrderRecord): PayState {
  if (num(status) === 3 || (num(status) === 2 && deliveryCode)) return 'paid'
  return OVER.includes(num(status)) ? 'closed' : payState(status)
}

const holds = (bill: FoodOrder | undefined, { id }: { id?: CartLine['goods']['id'] }) =>
  !!bill?.goodsInfo.some(goods => lineKey(goods.id) === lineKey(id))

/** Payments for dishes and table meals. The server empties its own cart of paid goods; `paid` does so in the app. */
export const mealPayments = channelPayments<FoodOrderRecord, FoodOrder>({
  kind: 'meal',
  async look({ orderno }) {
    if (!orderno) return { state: 'closed', order: {} }
    const { orderBase: order = {}, msg } = await getOrderBaseInfoApi({ orderno })
    return { state: mealPayState(order), order, msg }
  },
  paid({ bill }) {
    if (!bill) return
    menuCart.forget(bill.goodsInfo)
    forgetUnsaved(bill.goodsInfo)
    appEvents.emit('mealPaid')
  },
  isSame: (one, other) => JSON.stringify(one.bill) === JSON.stringify(other.bill),
  overlaps: (one, other) => !!one.bill?.goodsInfo.some(goods => holds(other.bill, goods)),
})

export const mealRecord = ({ orderno }: FoodOrderRecord): string => pageUrl('pagesLz/order/detail', { orderno })

/**
 * For pages with a cart. Calls `refresh` when goods in the cart have been paid for, since the server has removed them
 * from its own. `showPaidMeal` checks earlier payments without a known outcome, and opens the order of one that has
 * succeeded. `add`, `take` and `empty` change the cart of the menus.
 */
export function usePaidMeals(refresh: () => Promise<unknown>) {
  const isHere = useIsHere()
  useAppEvent('mealPaid', () => void refresh())

  async function showPaidMeal() {
    const { earlier } = await mealPayments.settle()
    if (earlier && isHere()) await openUrl(mealRecord(earlier.order))
  }

  /** Checks earlier payments. If one has succeeded, its goods are no longer in the cart: reloads it, and gives true. */
  async function takePaidOut(): Promise<boolean> {
    const { earlier } = await mealPayments.settle()
    if (earlier) await refresh()
    return !!earlier
  }

  /**
   * Changes the counts of lines in the cart at once, but saves them only after earlier payments have been checked. If
   * these lines turn out to be paid for, the cart has been emptied of them, and the change is made again.
   */
  async function changeCounts(lines: CartLine[], change: () => void) {
    const looking = mealPayments.settle()
    function set() {
      change()
      saveToServer(
        lines.map(line => ({ ...line, number: menuCart.numberOf(line.goods.id) })),
        looking,
      )
    }
    set()
    const { earlier } = await looking
    if (!earlier) return
    await refresh()
    if (lines.some(({ goods }) => holds(earlier.payment.bill, goods))) set()
  }

  const add = (line: CartLine) => changeCounts([line], () => toast(menuCart.add(line)))
  const take = (line: CartLine) => changeCounts([line], () => menuCart.take(line))
  const empty = (lines: CartLine[]) => changeCounts(lines, () => menuCart.drop(lines))

  return { showPaidMeal, takePaidOut, add, take, empty }
}
