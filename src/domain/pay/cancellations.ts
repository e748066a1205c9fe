import { LIMIT, unlessLate } from '@/utils/failures'

/** Settles with all that cancels an order, also from a page which has been left meanwhile. */
let underWay: Promise<unknown> = Promise.resolve()

/** Lets the next payment wait for what may end its order. */
export function holdPayments<T>(cancellation: Promise<T>): Promise<T> {
  underWay = Promise.allSettled([underWay, cancellation])
  return cancellation
}

/** Nobody is asked for money for an order that is just being cancelled. */
export const cancellationsSettled = (): Promise<unknown> => unlessLate(underWay, LIMIT)
