import { findNewestOrders, mallOrderStates } from '@/domain/mallOrder'
import { paymentMemory } from '@/domain/pay'
import { askedAgain } from '@/utils/failures'
import { num } from '@/utils/values'
import type { MallCheckout } from './checkout'
import { isPlacedBy, marksOf, type Placing } from './lostOrder'

/** Orders whose outcome nobody knows yet, for whoever leaves the checkout and comes back to it by another way. */
const memory = paymentMemory<Placing>('mallCheckout')

const sameAs = ({ goods, destination }: Placing) =>
  memory.all().filter(order => order.goods === goods && order.destination === destination)

/** Adds an order that is being sent. Of an earlier one like it, its member knows. */
export function keepOpen(order: Placing): number {
  memory.forget(...sameAs(order).map(({ id }) => id))
  return memory.keep(order)
}

export const noteOpen = memory.note

/** What has become of an order is known. It is none of the others then. */
export function closeOpen({ id, paySn }: Placing): void {
  if (id) memory.forget(id)
  if (!paySn) return
  for (const { id: other, before } of memory.all()) if (before) memory.note(other, { before: [...before, paySn] })
}

/** The same order, sent a moment ago from another checkout, unless its member has dealt with it since. */
export async function findOpen(checkout: MallCheckout): Promise<Placing | undefined> {
  const order = sameAs(marksOf(checkout)).find(({ doubtEnds }) => Date.now() < num(doubtEnds))
  if (!order) return undefined
  const orders = await askedAgain(findNewestOrders).catch(() => [])
  const made = orders.find(isPlacedBy(order))
  if (!made || num(made.orderState) === mallOrderStates.toPay) return order
  closeOpen({ id: order.id, paySn: made.paySn })
  return undefined
}
