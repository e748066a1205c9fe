import { cartTotals, lineTotals, type CartLine } from '@/domain/cart'
import type { FoodOrderView } from '@/domain/order'
import { paymentMemory } from '@/domain/pay'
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

/** The carts begin anew with the app: only what was ordered since then can be in them. */
const start = Date.now()

const placedOrders = paymentMemory<PlacedOrder & { start: number }>('pointsPickup')

export const lastPlaced = (): PlacedOrder | undefined => placedOrders.all().at(-1)
export const forgetPlaced = (): void => placedOrders.forget(...placedOrders.all().map(({ id }) => id))
export function keepPlaced({ created, order, isFromCart, isPaying }: PlacedOrder): void {
  forgetPlaced()
  placedOrders.keep({ created, order, isFromCart, isPaying, start })
}

/** Lets go of what has been paid for, wherever that was done. */
export function settlePlaced(orderno?: string | number): void {
  const placed = placedOrders.all().find(({ created }) => created.orderno === orderno)
  if (!placed) return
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
