import { cartTotals, lineTotals, type CartLine } from '@/domain/cart'
import type { FoodOrderView } from '@/domain/order'
import { getStorage, removeStorage, setStorage } from '@/platform/storage'
import { useRootStore } from '@/store'
import { appEvents } from '@/utils/events'
import { pointsCart } from './cart'
import { dropPurchase } from './purchase'

export const AT_COUNTER = '线下支付'

/** The order of some lines of one store, as the back end takes it. */
export const orderOf = (lines: CartLine[], seckillId?: string | number) => ({
  storeId: lines[0]!.store.id,
  ...cartTotals(lines),
  payName: AT_COUNTER,
  seckillId,
  goodsInfo: lines.map(line => {
    const { id, goodsCode, goodsName, img, thirdCode = '' } = line.goods
    return { id, goodsCode, goodsName, img, thirdCode, payType: line.payType, number: line.number, ...lineTotals(line) }
  }),
})
type Order = ReturnType<typeof orderOf>

/** The last order of a checkout, as long as nobody has heard that it is paid. */
export interface PlacedOrder {
  created: { orderno?: string }
  order: Order
  isFromCart: boolean
  /** Its payment was sent, and not refused. */
  isPaying?: boolean
}

/** It outlives the page and the app's start, so that nobody pays again for what has been paid. */
const KEY = 'pointsOrder'
/** The carts begin anew with the app: only what was ordered since then can be in them. */
const start = Date.now()

type Kept = PlacedOrder & { member: unknown; start: number }

const kept = (): Kept | undefined => {
  const placed = getStorage<Kept>(KEY)
  return placed?.member === useRootStore().vuex_user.id ? placed : undefined
}

export const lastPlaced = (): PlacedOrder | undefined => kept()
export const keepPlaced = (placed: PlacedOrder) =>
  setStorage(KEY, { ...placed, start, member: useRootStore().vuex_user.id })
export const forgetPlaced = () => removeStorage(KEY)

/** Lets go of what has been paid for, wherever that was done. */
export function settlePlaced(orderno?: string | number): void {
  const placed = kept()
  if (!placed || placed.created.orderno !== orderno) return
  forgetPlaced()
  const { order, isFromCart } = placed
  if (!isFromCart) dropPurchase(order.goodsInfo)
  if (placed.start !== start) return
  if (isFromCart) pointsCart.forget(order.goodsInfo)
  else appEvents.emit('pointsPurchase', order.goodsInfo)
}

/**
 * What the last order means for the one that is wanted now. `done`: they are the same, and it is paid; `pay`: the same,
 * still to be paid; `tell`: another one, of whose payment the member hasn't heard; `cancel`: another one, whose payment
 * may still be on the way.
 */
export function nextStep(
  { order, isPaying }: PlacedOrder,
  wanted: Order,
  found?: Pick<FoodOrderView, 'isUnpaid' | 'isToCollect'>,
): 'done' | 'pay' | 'tell' | 'cancel' | 'create' {
  const isSame = JSON.stringify(order) === JSON.stringify(wanted)
  if (found?.isUnpaid) return isSame ? 'pay' : 'cancel'
  // Paid elsewhere, collected or closed, it is no answer to what is wanted now.
  if (!isPaying || !found?.isToCollect) return 'create'
  return isSame ? 'done' : 'tell'
}
