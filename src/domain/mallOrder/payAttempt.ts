import { mallRecord, toldAnswer } from '@/api/answers'
import { getMallOrder, getMallPayInfo, syncMallPayment } from '@/api/mallApi'
import { doubtFromNow, PAYMENT_PENDING, paymentMemory } from '@/domain/pay'
import { isMallMember } from '@/domain/session'
import { toast, type ToastOptions } from '@/platform/feedback'
import { topPage } from '@/runtime'
import type { MallPayInfo, MallResponse } from '@/types'
import { appEvents } from '@/utils/events'
import { delay } from '@/utils/time'
import { num } from '@/utils/values'
import { findOrderPaidBy } from './newest'
import { mallOrderStates } from './order'

/** An attempt to pay whose outcome the mall hasn't told yet. */
interface PayAttempt {
  paySn: string
  payMethod: string
  /** Whether the order has just been placed. */
  isNew: boolean
  /** WeChat has said that the payment succeeded. */
  isPaid?: boolean
  /** Why the mall refuses its part of a combined payment (wallet, gift cards). WeChat's part is then refunded. */
  refusal?: string
  /** Until this time, in milliseconds, the payment may still succeed without the app hearing of it. */
  doubtEnds?: number
}

/**
 * The mall's payments whose outcome isn't known yet. `paymentsOf` can't be used for them, since the mall's orders don't
 * show that a payment is under way: the app has to tell the mall to check each payment.
 */
const attempts = paymentMemory<PayAttempt>('mallOrder')
/** The `state` of the mall's answer when an order takes no payment any more, most often because it is paid. */
export const PAYMENT_OVER = 267

/** The last pay request for each order. It may still be under way after the member has left the cashier. */
const requests = new Map<string, Promise<unknown>>()
export const awaitPayRequest = (paySn: string, answer: Promise<unknown>) =>
  requests.set(
    paySn,
    answer.catch(() => {}),
  )

export const openPayAttempt = (paySn: string) => attempts.all().find(attempt => attempt.paySn === paySn)
export const keepPayAttempt = (attempt: PayAttempt) =>
  attempts.keep({ ...attempt, id: openPayAttempt(attempt.paySn)?.id })

export function endPayAttempt(paySn: string): void {
  const attempt = openPayAttempt(paySn)
  if (attempt) attempts.forget(attempt.id)
}

/** Keeps a new attempt in place of the order's last one. */
export function beginPayAttempt(attempt: PayAttempt): void {
  endPayAttempt(attempt.paySn)
  attempts.keep(attempt)
}

/**
 * Called when the mall has checked an attempt to pay. If the mall reports a failure, notes it. Money may still arrive
 * for a while, so until `doubtEnds` the app asks the member whether they really want to pay again.
 */
function learn<Attempt extends PayAttempt>(attempt: Attempt, answer: MallResponse): Attempt {
  const { state, msg } = toldAnswer(answer)
  if (state === 200) return attempt
  const isRefused = attempt.payMethod === 'combo'
  const refusal = isRefused ? { isPaid: false, refusal: msg || '支付失败' } : {}
  const isNews = isRefused && !attempt.refusal
  const doubtEnds = (!isNews && attempt.doubtEnds) || doubtFromNow()
  const doubtful = { ...attempt, ...refusal, doubtEnds }
  keepPayAttempt(doubtful)
  return doubtful
}

/**
 * Asks the mall what is left to pay for an order. Before that, tells the mall to check with WeChat: otherwise a paid
 * order could look unpaid, and the member would pay twice. If the order is still unpaid and no money is on its way,
 * forgets the member's attempt to pay. With `isUnderWay` the attempt is kept, since the member may be paying in WeChat
 * at this moment.
 */
export async function askPayInfo(
  paySn: string,
  { isNew = openPayAttempt(paySn)?.isNew, isUnderWay = false } = {},
): Promise<MallResponse<MallPayInfo>> {
  await Promise.all([isMallMember(), requests.get(paySn)])
  let attempt = openPayAttempt(paySn)
  /** False once the member has begun a new attempt to pay: the mall's answers below may be from before it. */
  const isLast = () => openPayAttempt(paySn)?.id === attempt?.id
  if (attempt || !isNew) {
    const answer = await syncMallPayment({ payMethod: attempt?.payMethod ?? 'wechat', paySn })
    if (attempt && isLast()) attempt = learn(openPayAttempt(paySn)!, answer)
  }
  const answer = await getMallPayInfo({ paySn, payFrom: isNew ? 1 : 2 })
  if (answer.state !== PAYMENT_OVER) {
    mallRecord(answer)
    // Read it again: WeChat may have taken the money while the mall answered.
    if (isLast()) attempt = openPayAttempt(paySn)
    const isInDoubt = Date.now() < (attempt?.doubtEnds ?? 0)
    // WeChat has already taken the money, so the member must not pay again. Only a combined payment can be repeated,
    // after `doubtEnds`: the mall may have refused its own part without the app hearing of it.
    if (attempt?.isPaid && (isInDoubt || attempt.payMethod !== 'combo')) throw { msg: PAYMENT_PENDING }
    if (attempt?.isPaid || isInDoubt || isUnderWay || !isLast()) return answer
  }
  endPayAttempt(paySn)
  return answer
}

/** Shows a toast about a payment. On a page about something else the text says that it is about the last order. */
export function tellOfPayment(paySn: string, text: string, options?: ToastOptions): void {
  const isItsPage = Object.values(topPage.value?.query ?? {}).includes(paySn)
  toast(isItsPage ? text : `上一笔订单：${text}`, options)
}

/** If a paid order was cancelled and the money is refunded, gives the reason. Otherwise gives nothing. */
export async function reasonOfRefund(paySn: string): Promise<string | undefined> {
  const { orderState, orderSn } = (await findOrderPaidBy(paySn)) ?? {}
  if (num(orderState, NaN) !== mallOrderStates.cancelled) return
  const found = await getMallOrder({ orderSn }).catch(console.error)
  return found?.data?.refuseReason || '订单已取消'
}

const PAUSES = [2000, 5000, 10_000, 20_000]
let tellings = 0

/**
 * Tells the mall to check all payments whose outcome isn't known, several times within a minute. Until the mall has
 * learned of a payment, it shows the order as unpaid. Also checks payments from before a restart of the app. `again`: a
 * check has just been made, so the next one waits for two seconds.
 */
export async function tellMallOfPayment({ again = false } = {}) {
  const telling = ++tellings
  for (const pause of again ? PAUSES : [0, ...PAUSES]) {
    await delay(pause)
    const open = attempts.all()
    if (telling !== tellings || !open.length) return
    let isNews = false
    for (const { paySn, refusal } of open) {
      await askPayInfo(paySn, { isUnderWay: true }).catch(() => {})
      const attempt = openPayAttempt(paySn)
      const isRefused = !!attempt?.refusal && !refusal
      if (isRefused) tellOfPayment(paySn, attempt.refusal!)
      isNews ||= isRefused || !attempt
    }
    if (isNews) appEvents.emit('getOrderList')
  }
}
