import { findNewestOrders, mallOrderStates } from '@/domain/mallOrder'
import { paymentMemory } from '@/domain/pay'
import { askedAgain } from '@/utils/failures'
import { num } from '@/utils/values'
import { isPlacedBy, type Marks, type Placing } from './lostOrder'

/** Orders whose outcome nobody knows yet, for whoever leaves the checkout and comes back to it by another way. */
const memory = paymentMemory<Placing>('mallCheckout')

const sameAs = (marks: Placing) =>
  memory.all().filter(order => (['goods', 'destination', 'told'] as const).every(mark => order[mark] === marks[mark]))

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
export async function findOpen(marks: Marks): Promise<Placing | undefined> {
  const order = sameAs(marks).find(({ doubtEnds }) => Date.now() < num(doubtEnds))
  if (!order) return undefined
  const orders = await askedAgain(findNewestOrders).catch(() => [])
  const made = orders.find(isPlacedBy(order))
  if (!made) return order
  if (num(made.orderState) === mallOrderStates.toPay) return { ...order, paySn: made.paySn }
  closeOpen({ id: order.id, paySn: made.paySn })
  return undefined
}
