import { LIMIT, optional } from '@/utils/failures'

/** What cancels each order, or has cancelled it, also from a page which has been left meanwhile. */
const cancellations = new Map<string, Promise<unknown>>()

/** Cancels an order once, however often its member asks for that. The next payment waits for what may end its order. */
export function cancelOnce<T>(orderno: string, cancel: () => Promise<T>): Promise<T> {
  const known = cancellations.get(orderno) as Promise<T> | undefined
  if (known) return known
  const cancellation = cancel()
  cancellations.set(orderno, cancellation)
  cancellation.catch(() => cancellations.delete(orderno))
  return cancellation
}

/** Nobody is asked for money for an order that is just being cancelled. */
export const cancellationsSettled = (): Promise<unknown> =>
  optional(Promise.allSettled([...cancellations.values()]), LIMIT)
