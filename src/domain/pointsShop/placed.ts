import { cartTotals, lineTotals, type CartLine } from '@/domain/cart'
import type { FoodOrderView } from '@/domain/order'
import { paymentMemory } from '@/domain/pay'
import { appEvents } from '@/utils/events'
import { pointsCart } from './cart'
import { dropPurchase } from './purchase'

export const AT_COUNTER = '线下支付'

/** The request for an order of these lines, which all belong to one store. */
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

/** The last order that a checkout has made. It is kept until the app knows that it is paid. */
export interface PlacedOrder {
  created: { orderno: string }
  order: Order
  isFromCart: boolean
  /** True when a payment was sent and not refused: the order may be paid. */
  isPaying?: boolean
}

/** When the app started. The carts were empty then: goods ordered before can't be in them. */
const start = Date.now()

const placedOrders = paymentMemory<PlacedOrder & { start: number }>('pointsPickup')

export const lastPlaced = (): PlacedOrder | undefined => placedOrders.all().at(-1)
export const forgetPlaced = (): void => placedOrders.forget(...placedOrders.all().map(({ id }) => id))
export function keepPlaced({ created, order, isFromCart, isPaying }: PlacedOrder): void {
  forgetPlaced()
  placedOrders.keep({ created, order, isFromCart, isPaying, start })
}

/**
 * Called when an order is paid. If it is the last order that a checkout made, the app forgets it and takes its goods
 * out of the cart: out of `pointsCart` if they were ordered from there, otherwise out of the cart on the store's page.
 */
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
 * Says what to do with the last order before the member pays for the `wanted` one, so that nobody pays twice.
 * The same order: `pay` if it is still unpaid, `done` if it is paid.
 * Another order: `cancel` if it is still unpaid, as its payment may be on the way; `tell` the member if it is paid.
 * `create`: the last order no longer matters.
 */
export function nextStep(
  { order, isPaying }: PlacedOrder,
  wanted: Order,
  found?: Pick<FoodOrderView, 'isUnpaid' | 'isToCollect'>,
): 'done' | 'pay' | 'tell' | 'cancel' | 'create' {
  const isSame = JSON.stringify(order) === JSON.stringify(wanted)
  if (found?.isUnpaid) return isSame ? 'pay' : 'cancel'
  // The earlier order was paid elsewhere, collected or closed. So the member wants a new one.
  if (!isPaying || !found?.isToCollect) return 'create'
  return isSame ? 'done' : 'tell'
}
