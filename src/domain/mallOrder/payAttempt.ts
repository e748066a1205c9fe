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
  /** WeChat says so. */
  isPaid?: boolean
  /** Why the mall doesn't take its part of a combined payment. WeChat's part goes back then. */
  refusal?: string
  /** Until when the mall may still be taking the money, though its answer got lost. */
  doubtEnds?: number
}

/**
 * The mall has a wallet, gift cards and WeChat side by side, and its orders know of none that runs. So its cashier goes
 * its own way, and remembers what it has to tell the mall, and what the mall may still be taking.
 */
const attempts = paymentMemory<PayAttempt>('mallOrder')
/** The order takes no payment any more, most often because it is paid. */
export const PAYMENT_OVER = 267

/** The last pay request for each order. Its cashier may have been left meanwhile. */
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

/** The next one takes the place of the last. */
export function beginPayAttempt(attempt: PayAttempt): void {
  endPayAttempt(attempt.paySn)
  attempts.keep(attempt)
}

/**
 * What has come of an attempt that the mall has just been told of. Where it refuses to hear of one, nobody knows for a while,
 * and another one needs a question.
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
 * What there is to pay, if anything. What WeChat knows of an attempt, the mall has to learn first. As long as its member may
 * be there (`isUnderWay`), an unpaid order doesn't mean that the attempt is over.
 */
export async function askPayInfo(
  paySn: string,
  { isNew = openPayAttempt(paySn)?.isNew, isUnderWay = false } = {},
): Promise<MallResponse<MallPayInfo>> {
  await Promise.all([isMallMember(), requests.get(paySn)])
  let attempt = openPayAttempt(paySn)
  /** The member may have begun another one by the time of an answer, which knows nothing of that. */
  const isLast = () => openPayAttempt(paySn)?.id === attempt?.id
  if (attempt || !isNew) {
    const answer = await syncMallPayment({ payMethod: attempt?.payMethod ?? 'wechat', paySn })
    if (attempt && isLast()) attempt = learn(openPayAttempt(paySn)!, answer)
  }
  const answer = await getMallPayInfo({ paySn, payFrom: isNew ? 1 : 2 })
  if (answer.state !== PAYMENT_OVER) {
    mallRecord(answer)
    // WeChat may have taken the money meanwhile.
    if (isLast()) attempt = openPayAttempt(paySn)
    const isInDoubt = Date.now() < (attempt?.doubtEnds ?? 0)
    // The mall may have refused its part of a combined payment, and nobody has heard of it.
    if (attempt?.isPaid && (isInDoubt || attempt.payMethod !== 'combo')) throw { msg: PAYMENT_PENDING }
    if (attempt?.isPaid || isInDoubt || isUnderWay || !isLast()) return answer
  }
  endPayAttempt(paySn)
  return answer
}

/** Over a page that isn't about the same order it must not sound as if it were. */
export function tellOfPayment(paySn: string, text: string, options?: ToastOptions): void {
  const isItsPage = Object.values(topPage.value?.query ?? {}).includes(paySn)
  toast(isItsPage ? text : `上一笔订单：${text}`, options)
}

/** Why an order that has been paid for is over all the same, if it is. The money goes back then. */
export async function reasonOfRefund(paySn: string): Promise<string | undefined> {
  const { orderState, orderSn } = (await findOrderPaidBy(paySn)) ?? {}
  if (num(orderState, NaN) !== mallOrderStates.cancelled) return
  const found = await getMallOrder({ orderSn }).catch(console.error)
  return found?.data?.refuseReason || '订单已取消'
}

const PAUSES = [2000, 5000, 10_000, 20_000]
let tellings = 0

/**
 * Until the mall has learned of a payment, it shows the order as unpaid. It is told as long as it takes, also of what was
 * paid before the phone dropped the app. `again`: it has just been told in vain.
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
