import { LIMIT, optional } from '@/utils/failures'

/** For each order number, the request that cancels or has cancelled the order. Leaving the page doesn't remove it. */
const cancellations = new Map<string, Promise<unknown>>()

/** Cancels an order once, however often the member taps. With `cancellationsSettled`, payments wait for the request. */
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
