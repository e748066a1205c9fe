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

/** Orders that are ready or handed over have been paid, too: a fast kitchen may be done before the app checks. */
function mealPayState({ status, deliveryCode }: FoodOrderRecord): PayState {
  if (num(status) === 3 || (num(status) === 2 && deliveryCode)) return 'paid'
  return OVER.includes(num(status)) ? 'closed' : payState(status)
}

const holds = (bill: FoodOrder | undefined, { id }: { id?: CartLine['goods']['id'] }) =>
  !!bill?.goodsInfo.some(goods => lineKey(goods.id) === lineKey(id))

/**
 * Payments for dishes and table meals. After a payment, the server removes the paid goods from its cart, and `paid`
 * removes them from the cart in the app.
 */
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
 * For pages with a cart. Calls `refresh` when goods have been paid for, since the server has then removed them from its
 * cart. `showPaidMeal` checks earlier payments without a known outcome. If one has succeeded, it opens the paid order.
 * `add`, `take` and `empty` change the cart of the menus.
 */
export function usePaidMeals(refresh: () => Promise<unknown>) {
  const isHere = useIsHere()
  useAppEvent('mealPaid', () => void refresh())

  async function showPaidMeal() {
    const { earlier } = await mealPayments.settle()
    if (earlier && isHere()) await openUrl(mealRecord(earlier.order))
  }

  /** If an earlier payment turns out to have succeeded, reloads the cart without the paid goods, and gives true. */
  async function takePaidOut(): Promise<boolean> {
    const { earlier } = await mealPayments.settle()
    if (earlier) await refresh()
    return !!earlier
  }

  /**
   * Changes the numbers of pieces in the cart at once, but saves them only after earlier payments have been checked. If
   * the goods turn out to be paid for, the cart is loaded again without them, and the change is then made once more.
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
