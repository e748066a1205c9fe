import { createBaseOrderApi, getUserOrderPageApi } from '@/api/lzApi'
import type { FoodOrderRecord } from '@/types'
import { failureText, lookUp, optional } from '@/utils/failures'
import { num, toldList, type Readable } from '@/utils/values'
import { readFoodOrder } from './foodOrder'

interface Wanted {
  storeId?: Readable
  goodsInfo: { id?: Readable; number: number }[]
}

type Made = Pick<FoodOrderRecord, 'orderno' | 'storeIcon'>

/** What is ordered where, whatever else an order says of it. */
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
 * Makes orders of food and goods. That takes no money: one whose answer got lost or doesn't name it is taken up where it can
 * be found, and otherwise made anew.
 */
export function orderMaking() {
  /** The orders before the last one, as long as nobody knows what has become of it. */
  let before: FoodOrderRecord[] | undefined

  return async function make(order: Wanted): Promise<Made | undefined> {
    // Nobody needs the list for an order whose answer comes.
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
