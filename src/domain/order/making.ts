import { createBaseOrderApi, getUserOrderPageApi, type NewOrder } from '@/api/lzApi'
import type { FoodOrderRecord } from '@/types'
import { failureText, lookUp, optional } from '@/utils/failures'
import { num, toldList, type Readable } from '@/utils/values'
import { readFoodOrder } from './foodOrder'

interface Wanted extends NewOrder {
  storeId: Readable
  goodsInfo: { id?: Readable; number: number }[]
}

type Made = Pick<FoodOrderRecord, 'orderno' | 'storeIcon'>

/** The store, the goods and how many of each, as one text by which two orders can be compared. */
const contents = (storeId: Readable, lines: { id?: Readable; number?: Readable }[]) =>
  [storeId, ...lines.map(({ id, number }) => `${id}×${num(number)}`).sort()].join()

const newestOrders = async () => toldList((await getUserOrderPageApi({ status: '', page: 1, limit: 20 })).data?.records)

const findNew = (orders: FoodOrderRecord[], before: FoodOrderRecord[], { storeId, goodsInfo }: Wanted) =>
  orders.find(
    order =>
      before.every(({ orderno }) => orderno !== order.orderno) &&
      contents(order.storeId, readFoodOrder(order).goods) === contents(storeId, goodsInfo),
  )

/**
 * Gives a function that creates an order of food or goods. No money is taken yet. If the answer gets lost or lacks the
 * order number, the function looks for the order among the member's newest orders. If it isn't there, the next call
 * looks once more before it creates another order.
 */
export function orderMaking() {
  /** The orders that the member had before the last attempt, as long as its outcome isn't known. */
  let before: FoodOrderRecord[] | undefined

  return async function make(order: Wanted): Promise<Made | undefined> {
    // If the answer gets lost, the new order is one that isn't in this list.
    const orders = await optional(newestOrders())
    const made = before && orders && findNew(orders, before, order)
    before = undefined
    if (made) return { orderno: made.orderno, storeIcon: made.storeIcon }
    let lost: unknown
    try {
      const { data } = await createBaseOrderApi(order)
      if (data?.orderno) return data
    } catch (failure) {
      if (failureText(failure)) throw failure
      lost = failure
    }
    before = orders
    const found = orders && findNew((await lookUp(newestOrders)) ?? [], orders, order)
    if (found) {
      before = undefined
      return { orderno: found.orderno, storeIcon: found.storeIcon }
    }
    if (lost) throw lost
  }
}
