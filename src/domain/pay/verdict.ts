/** How far a payment is, as the back end says. `unpaid`: it may still be paid; `closed`: it never will be. */
export type PayState = 'paid' | 'paying' | 'unpaid' | 'failed' | 'closed'

/** What the app knows of a payment besides the back end's answer. */
export interface Traces {
  /** The member has called the payment off, or the pay app has refused it. */
  isCalledOff?: boolean
  /**
   * The back end has said "unpaid" after the payment was called off. The payment is still looked up before the next
   * one, but the member is asked about it only if that one takes the money at once.
   */
  isUnpaid?: boolean
  /**
   * When no more money can arrive, in ms: a server whose answer got lost has come to its end by then. Without it, money
   * may always arrive.
   */
  doubtEnds?: number
}

/** Why a payment has failed, by the answer to a query of its order. A text like "查询成功" only speaks of the query. */
export const failedText = (msg?: string): string => (msg && !msg.includes('成功') ? msg : '支付失败')

/** How long the app waits for an answer, and how long a server may go on after its connection broke. */
const [TIMEOUT, DOUBT] = [60_000, 120_000]
export const doubtFromNow = (): number => Date.now() + DOUBT
/** When a request that goes out now will surely have ended on the server, even if the app closes meanwhile. */
export const lostBy = (): number => doubtFromNow() + TIMEOUT

/**
 * What has come of a payment. `open`: it may still succeed. `over`: it won't, though money may still arrive for a while
 * after a cancellation. Without a `state`, the back end couldn't be asked, and the payment stays open.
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
