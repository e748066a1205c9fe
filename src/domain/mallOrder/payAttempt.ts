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
  /** Time in milliseconds until which the mall may still book the payment, though the app has had no answer. */
  doubtEnds?: number
}

/**
 * The mall's cashier doesn't use `paymentsOf`, since the mall's orders don't show that a payment is under way. It keeps
 * its attempts here: the mall has to be told to check them, and may still be taking the money.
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
 * Notes how the mall has answered when it was told to check an attempt. After a refusal money may still arrive for a
 * while: until `doubtEnds` the member is asked before another attempt.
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
 * Asks the mall what is left to pay for an order. First tells the mall to check with WeChat: otherwise it could take a
 * paid order for unpaid, and the member would pay twice. If the order is still unpaid and no money is on its way, this
 * forgets the attempt. With `isUnderWay` it keeps the attempt: the member may be paying in WeChat at this moment.
 */
export async function askPayInfo(
  paySn: string,
  { isNew = openPayAttempt(paySn)?.isNew, isUnderWay = false } = {},
): Promise<MallResponse<MallPayInfo>> {
  await Promise.all([isMallMember(), requests.get(paySn)])
  let attempt = openPayAttempt(paySn)
  /** False once the member has begun another attempt, of which an answer to an earlier question knows nothing. */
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
    // WeChat has the money, so the member can't pay again. Only a combined payment can be repeated, once the doubt is
    // over: the mall may have refused its own part without the app hearing of it.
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

/** Gives the reason when a paid order was cancelled all the same, so that the money is refunded; otherwise nothing. */
export async function reasonOfRefund(paySn: string): Promise<string | undefined> {
  const { orderState, orderSn } = (await findOrderPaidBy(paySn)) ?? {}
  if (num(orderState, NaN) !== mallOrderStates.cancelled) return
  const found = await getMallOrder({ orderSn }).catch(console.error)
  return found?.data?.refuseReason || '订单已取消'
}

const PAUSES = [2000, 5000, 10_000, 20_000]
let tellings = 0

/**
 * Tells the mall to check all open attempts, several times within a minute: until it has learned of a payment, it shows
 * the order as unpaid. Also for payments made before the phone dropped the app. `again`: a first try has just failed.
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
