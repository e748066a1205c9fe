import { findNewestOrders, mallOrderStates } from '@/domain/mallOrder'
import { paymentMemory } from '@/domain/pay'
import { askedAgain } from '@/utils/failures'
import { num } from '@/utils/values'
import { isPlacedBy, type Marks, type Placing } from './lostOrder'

/** Orders that haven't led to their cashier, for whoever leaves the checkout and comes back to it by another way. */
const memory = paymentMemory<Placing>('mallCheckout')

/** Who buys the same again so soon means the order that they know nothing of. */
const SOON = 10 * 60_000

const sameAs = (marks: Placing) =>
  memory.all().filter(order => (['goods', 'destination', 'told'] as const).every(mark => order[mark] === marks[mark]))

/** Adds an order that is being sent. Of an earlier one like it, its member knows. */
export function keepOpen(order: Placing): number {
  const isOver = ({ id }: { id: number }) => Date.now() - id > SOON
  memory.forget(...[...sameAs(order), ...memory.all().filter(isOver)].map(({ id }) => id))
  return memory.keep(order)
}

/** A payment that is known belongs to none of the others. */
export function noteOpen(id: number, news: Placing): void {
  memory.note(id, news)
  if (!news.paySn) return
  for (const other of memory.all())
    if (other.id !== id && other.before) memory.note(other.id, { before: [...other.before, news.paySn] })
}

export const closeOpen = memory.forget

/** The same order, sent a moment ago from another checkout, unless its member has dealt with it since. */
export async function findOpen(marks: Marks): Promise<Placing | undefined> {
  const order = sameAs(marks).find(({ id }) => Date.now() - id < SOON)
  if (!order) return undefined
  const orders = await askedAgain(findNewestOrders).catch(() => undefined)
  if (!orders) return order
  const made = orders.find(isPlacedBy(order))
  const paySn = made?.paySn ?? order.paySn
  if (paySn) noteOpen(order.id, { paySn })
  const isOpen = made ? num(made.orderState) === mallOrderStates.toPay : Date.now() < num(order.doubtEnds)
  if (isOpen) return { ...order, paySn }
  closeOpen(order.id)
  return undefined
}
