import { LIMIT, optional } from '@/utils/failures'

/** By order number: the request that is cancelling the order, or has done so, also from a page that has been left. */
const cancellations = new Map<string, Promise<unknown>>()

/** Cancels an order once, however often the member taps. `cancellationsSettled` lets payments wait for that. */
export function cancelOnce<T>(orderno: string, cancel: () => Promise<T>): Promise<T> {
  const known = cancellations.get(orderno) as Promise<T> | undefined
  if (known) return known
  const cancellation = cancel()
  cancellations.set(orderno, cancellation)
  cancellation.catch(() => cancellations.delete(orderno))
  return cancellation
}

/** Waits for cancellations that are under way, so that the member doesn't pay an order that is just being cancelled. */
export const cancellationsSettled = (): Promise<unknown> =>
  optional(Promise.allSettled([...cancellations.values()]), LIMIT)
