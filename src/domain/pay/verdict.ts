/** How far a payment is, as the back end says. `unpaid`: it may still be paid; `closed`: it never will be. */
export type PayState = 'paid' | 'paying' | 'unpaid' | 'failed' | 'closed'

/** What is known of a payment besides. */
export interface Traces {
  /** Whoever pays has called it off, or the pay app has refused it. */
  isCalledOff?: boolean
  /** The back end has said since then that it is unpaid. It is looked for again, but nobody is asked about it. */
  isUnpaid?: boolean
  /** When a server that got no answer through will have come to its end. Without it, money may always still arrive. */
  doubtEnds?: number
}

/** Why a payment has failed. A question that was answered brings a text, too, which may speak of nothing but itself. */
export const failedText = (msg?: string): string => (msg && !msg.includes('成功') ? msg : '支付失败')

/** How long the app waits for an answer, and how long a server may go on after its connection broke. */
const [TIMEOUT, DOUBT] = [60_000, 120_000]
export const doubtFromNow = (): number => Date.now() + DOUBT
/** When a request that begins now has come to its end, whatever becomes of the app. */
export const lostBy = (): number => doubtFromNow() + TIMEOUT

/**
 * What has come of a payment: `open` may still count, and `over` won't. Without a state, the back end could not be asked, and
 * that tells nothing.
 */
export function verdictOn(
  state: PayState | undefined,
  { isCalledOff, doubtEnds = Infinity }: Traces,
): 'paid' | 'over' | 'open' {
  if (!state) return 'open'
  if (state === 'paid') return 'paid'
  const isOver = state === 'failed' || state === 'closed'
  return isOver || isCalledOff || Date.now() >= doubtEnds ? 'over' : 'open'
}
