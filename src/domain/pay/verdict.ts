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

/**
 * The text that tells the member why a payment has failed. `msg` comes from the back end. If it is missing or only says
 * that the query has succeeded ("查询成功"), a general text takes its place.
 */
export const failedText = (msg?: string): string => (msg && !msg.includes('成功') ? msg : '支付失败')

/**
 * In ms. `TIMEOUT`: how long the app waits for an answer. `DOUBT`: how long the server may still work on a request
 * after the connection has broken.
 */
const [TIMEOUT, DOUBT] = [60_000, 120_000]
export const doubtFromNow = (): number => Date.now() + DOUBT
/** The time by which the server has surely finished a request that is sent now, even if the app closes meanwhile. */
export const lostBy = (): number => doubtFromNow() + TIMEOUT

/**
 * Says whether a payment has succeeded (`paid`), may still succeed (`open`) or has ended without success (`over`). If
 * the back end couldn't be asked, there is no `state`, and the payment is `open`. A payment that was called off is
 * `over`, though its money may still arrive for a while.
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
