import { getOrderBaseInfoApi } from '@/api/lzApi'
import { forgetUnsaved, lineKey, menuCart, saveToServer, type CartLine, type FoodOrder } from '@/domain/cart'
import { channelPayments, payState, type PayState } from '@/domain/pay'
import { toast } from '@/platform/feedback'
import { openUrl, pageUrl, useIsHere } from '@/runtime'
import type { FoodOrderRecord } from '@/types'
import { appEvents, useAppEvent } from '@/utils/events'
import { num } from '@/utils/values'

/** What has become of an order that can't be paid any more: a refund, or its time was up. */
const OVER = [4, 5, 6]

/** An order that is ready or handed over has been paid, however fast the kitchen was. */
function mealPayState({ status, deliveryCode }: FoodOrderRecord): PayState {
  if (num(status) === 3 || (num(status) === 2 && deliveryCode)) return 'paid'
  return OVER.includes(num(status)) ? 'closed' : payState(status)
}

const holds = (bill: FoodOrder | undefined, { id }: { id?: CartLine['goods']['id'] }) =>
  !!bill?.goodsInfo.some(goods => lineKey(goods.id) === lineKey(id))

/** Dishes and tables. The server takes what is paid out of its cart. */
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
 * For pages with a cart, which load it anew once something in it has been paid for: the server has taken that out of its
 * own. `showPaidMeal` leads to a meal that was paid without the member knowing it. `add`, `take` and `empty` are for the
 * cart of the menus.
 */
export function usePaidMeals(refresh: () => Promise<unknown>) {
  const isHere = useIsHere()
  useAppEvent('mealPaid', () => void refresh())

  async function showPaidMeal() {
    const { earlier } = await mealPayments.settle()
    if (earlier && isHere()) await openUrl(mealRecord(earlier.order))
  }

  /** Whether something in the cart has been paid for by now, which is then out of it. */
  async function takePaidOut(): Promise<boolean> {
    const { earlier } = await mealPayments.settle()
    if (earlier) await refresh()
    return !!earlier
  }

  /** What is counted shows at once, and is saved without what has been paid for, which has to be counted anew. */
  async function count(lines: CartLine[], change: () => void) {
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

  const add = (line: CartLine) => count([line], () => toast(menuCart.add(line)))
  const take = (line: CartLine) => count([line], () => menuCart.take(line))
  const empty = (lines: CartLine[]) => count(lines, () => menuCart.drop(lines))

  return { showPaidMeal, takePaidOut, add, take, empty }
}
