/** The state of a payment, as the back end gives it. `unpaid`: it can still be paid. `closed`: it no longer can. */
export type PayState = 'paid' | 'paying' | 'unpaid' | 'failed' | 'closed'

/** What the app knows of a payment besides the back end's answer. */
export interface Traces {
  /** The member has called the payment off, or the pay app has refused it. */
  isCalledOff?: boolean
  /**
   * After the payment was called off, the back end has said that it is unpaid. Before the next payment, the app asks
   * the back end about this payment again. The member is warned only if the next payment takes the money at once.
   */
  isUnpaid?: boolean
  /**
   * The time in ms after which this payment can't take any more money, even if the server's answer has got lost. If it
   * is missing, money may arrive at any time.
   */
  doubtEnds?: number
}

/** Why a payment has failed. The back end's `msg` may only say that the query has succeeded ("查询成功"). */
export const failedText = (msg?: string): string => (msg && !msg.includes('成功') ? msg : '支付失败')

/** In ms: how long the app waits for an answer, and how long the server may go on after the connection has broken. */
const [TIMEOUT, DOUBT] = [60_000, 120_000]
export const doubtFromNow = (): number => Date.now() + DOUBT
/** The time by which the server has surely finished a request that is sent now, even if the app closes meanwhile. */
export const lostBy = (): number => doubtFromNow() + TIMEOUT

/**
 * `open`: the payment may still succeed, or the back end couldn't be asked (no `state`). `over`: it has ended without
 * success. A payment that was called off is `over`, too, though its money may still arrive for a while.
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
