import { confirm, toast } from '@/platform/feedback'
import type { Payment as PayAppAnswer } from '@/platform/payment'
import type { Pass } from '@/runtime'
import { isRefusal, LIMIT, optional, PATIENCE } from '@/utils/failures'
import { delay } from '@/utils/time'
import type { Readable } from '@/utils/values'
import { paymentMemory, type Known, type PaymentKind } from './memory'
import { doubtFromNow, verdictOn, type PayState, type Traces } from './verdict'

/** What is said when nobody could be asked whether a payment has been made. */
export const RESULT_UNKNOWN = '网络异常，暂时查不到支付结果，请稍后再试'
/** What is said when the pay app has taken the money, and the order doesn't show it yet. */
export const PAYMENT_PENDING = '支付处理中，请稍后在订单中查看'

const PAUSES = [0, 2000, 2000, 2000, 2000]

/** What is paid for, and how to find out whether it has been paid. */
export interface Purpose<Payment, Found> {
  kind: PaymentKind
  /** Which one of its kind. Another one is no second payment. */
  thing?: Readable
  /** How the app speaks of an earlier payment, and of what another one takes; without them, of an order. */
  name?: string
  again?: string
  /** What is said once the earlier one has counted. */
  told?: string
  /** Asks the back end, by the order or by what is new in the records. */
  look: (payment: Payment & Traces) => Promise<Found>
  /** Takes what has been paid for out of the carts. */
  paid?: (payment: Payment) => void
  /** Cancels an order that won't be paid, at the back end. */
  takeBack?: (payment: Payment) => Promise<unknown>
  /**
   * How long the member waits for the back end once the pay app has said "paid". Not at all where that is enough to go on,
   * for one look where the page that follows tells how far the order is, and else for some seconds.
   */
  waitsFor?: 'nothing' | 'oneLook'
  /** The next payment takes up an order that waits. */
  takesUp?: boolean
  /** All its payments are for one order. */
  isOneOrder?: boolean
  /** Whether two payments are for the same thing, where that isn't so for all of a kind. */
  isSame?: (one: Payment, other: Payment) => boolean
  /** Whether one may have paid for a part of the other, where that isn't so for all of a kind. */
  overlaps?: (one: Payment, other: Payment) => boolean
}

/** What a pay app says, now or `later`. */
export type Said = PayAppAnswer | { later: Promise<PayAppAnswer> }

interface Attempt<Payment> {
  /** What it will be known by. */
  payment: Payment & Traces
  /** Takes the money. Gives what the pay app says, or nothing where an answer is proof enough. */
  send: () => Promise<Said | void>
}

/** What there is to know before another payment. */
interface Before<Entry> {
  /** The earlier ones that may be for the same thing. */
  among?: Entry[]
  /** Whether the order itself may be paid already. */
  isOpen?: boolean
  /** Whether the next payment would be for the same order. */
  isSameOrder?: boolean
  /** Whether it takes money without a pay app, where the member could still see that there was one before. */
  isAtOnce?: boolean
  /** Called when the earlier ones have been asked for, before any question. */
  asked?: () => void
}

/**
 * How a payment has ended. `pending`: the pay app says that it is paid, and the back end doesn't yet; `earlier`: an earlier
 * one has counted, and there was no other; `declined`: the member didn't want another one, or has left before there was one.
 */
export type PayEnd = 'paid' | 'pending' | 'cancelled' | 'failed' | 'unknown' | 'earlier' | 'declined'

/** Whether the member wants to pay though an earlier payment may still count. */
export const confirmAnother = (earlier: string, again: string, pass: Pass): Promise<boolean> =>
  confirm({ title: '提示', text: `${earlier}仍在处理中，${again}，是否继续？` }, pass)

/**
 * The same where it would be the same order again, for which two payments bring no more than one. `refusal`: what the back
 * end has said of the earlier one.
 */
export function confirmOnceMore(pass: Pass, { refusal }: { refusal?: string } = {}): Promise<boolean> {
  const earlier = refusal ? `上次支付未完成：${refusal}。` : '该订单可能已支付成功，请先查看是否已扣款，以免重复支付。'
  return confirm({ title: '提示', text: `${earlier}是否继续支付？` }, pass)
}

/** The last payment for each thing that was on its way into the memory. Whoever begins anew meanwhile finds it there. */
const entering = new Map<string, Promise<unknown>>()

/** Pays for something, and never twice for want of an answer. */
export function paymentsOf<Payment extends object, Found extends { state: PayState }>(
  purpose: Purpose<Payment, Found>,
) {
  const { kind, thing, look, paid, takeBack, waitsFor, takesUp, isOneOrder } = purpose
  const { name = '上一笔订单', again = '再次支付将另行扣款', told = `${name}已支付成功` } = purpose
  const { isSame = () => true, overlaps = () => true } = purpose
  type Entry = Payment & Known
  type Earlier = Found & { payment: Entry }
  const memory = paymentMemory<Payment>(kind, thing)
  const { all, keep, note, forget } = memory

  /** Ends a payment that has counted, and with it the earlier ones for the same thing. Only the first to say so has news. */
  function count(id?: number): boolean {
    const payment = all().find(kept => kept.id === id)
    if (!payment) return false
    forget(...all().flatMap(other => (other.id <= payment.id && isSame(other, payment) ? [other.id] : [])))
    paid?.(payment)
    return true
  }

  /**
   * Finds out what has come of a payment, and remembers only what may still count. An answer says nothing of what has been
   * called off only after the question.
   */
  async function ask(payment: Entry) {
    const { isCalledOff, doubtEnds } = all().find(({ id }) => id === payment.id) ?? payment
    const found = await look(payment).catch(console.error)
    const verdict = verdictOn(found?.state, { isCalledOff, doubtEnds })
    const waits = takesUp && isCalledOff && found?.state !== 'closed'
    const isOver = verdict === 'over' && !waits
    if (isOver && found?.state === 'unpaid' && Date.now() < (doubtEnds ?? 0)) note(payment.id, { isUnpaid: true })
    else if (isOver) forget(payment.id)
    const takenBack = isOver
      ? takeBack?.(payment)
          .then(() => forget(payment.id))
          .catch(console.error)
      : undefined
    return { found: found || undefined, verdict, takenBack }
  }

  /**
   * Asks for earlier payments at once, and tells of one that has counted, however late the answer comes. Gives one that has
   * counted, and those that are still open when the time is up.
   */
  async function askAll(payments: Entry[], patience = PATIENCE) {
    const counted: Earlier[] = []
    const open = new Set(payments)
    const asking = payments.map(async payment => {
      const { found, verdict, takenBack } = await ask(payment)
      await takenBack
      if (verdict !== 'open') open.delete(payment)
      if (verdict !== 'paid' || !found) return
      counted.push({ ...found, payment })
      if (count(payment.id)) toast(told, { icon: 'success' })
    })
    await optional(Promise.all(asking), patience)
    return { earlier: counted[0], open: [...open] }
  }

  /** Finds out what has come of all earlier payments, and gives one that has counted. */
  const settle = async (): Promise<{ earlier?: Earlier }> => askAll(all())

  /**
   * Whether there may be another payment. An earlier one that has counted takes its place; about those that may still count
   * (`doubts`) the member is asked.
   */
  async function mayPay(
    pass: Pass,
    { among = all(), isOpen = false, isSameOrder = isOneOrder, isAtOnce, asked = () => {} }: Before<Entry> = {},
  ): Promise<{ earlier?: Earlier; isWanted: boolean; doubts: Entry[] }> {
    const isInDoubt = ({ isUnpaid }: Traces) => isAtOnce || !isUnpaid
    // Where nobody is asked, only the answer can keep money from being taken again. That is worth a longer wait.
    const { earlier, open } = await askAll(among, isOpen || among.some(isInDoubt) ? PATIENCE : LIMIT)
    if (!pass()) return { isWanted: false, doubts: [] }
    asked()
    if (earlier) return { earlier, isWanted: false, doubts: [] }
    // An earlier look may have told meanwhile.
    const doubts = all().filter(known => isInDoubt(known) && open.some(({ id }) => id === known.id))
    if (!isOpen && !doubts.length) return { isWanted: true, doubts }
    return { isWanted: await (isSameOrder ? confirmOnceMore(pass) : confirmAnother(name, again, pass)), doubts }
  }

  /** Gets a payment ready, and keeps it in the memory before any money is taken. */
  async function prepare(begin: () => Promise<Attempt<Payment>>, pass: Pass, wanted?: Payment, isAtOnce?: boolean) {
    const among = all().filter(known => !wanted || isSame(known, wanted))
    const { earlier, isWanted, doubts } = await mayPay(pass, { among, isAtOnce })
    if (earlier) return { end: 'earlier' as const, earlier }
    if (!isWanted) return { end: 'declined' as const }

    const attempt = await begin().catch((failure: unknown) => {
      if (pass()) throw failure
      return { failure }
    })
    if ('failure' in attempt) return { end: 'declined' as const, failure: attempt.failure }
    const { payment, send } = attempt

    // The question has sent its member to look at the bill, and has taken a while.
    const { earlier: counted } = await askAll(doubts, LIMIT)
    if (counted || !pass()) {
      void takeBack?.(payment).catch(console.error)
      return counted ? { end: 'earlier' as const, earlier: counted } : { end: 'declined' as const }
    }
    const id = keep(payment)
    return { payment: { ...payment, id }, send }
  }

  /** Whoever has come back to a payment while it was made has been told that it counts. */
  const countNow = ({ id }: Entry) => (count(id) ? 'paid' : 'earlier')

  /** Asks for the payment that is being made; whoever waits for it waits no longer than a moment for one answer. */
  async function askNow(payment: Entry) {
    const answer = await optional(ask(payment))
    if (answer?.takenBack) await optional(answer.takenBack)
    return answer ?? { verdict: 'open' as const, found: undefined }
  }

  /** Whether the back end learns within seconds of what a pay app has taken. */
  async function arrives(payment: Entry): Promise<'paid' | 'pending' | 'earlier'> {
    for (const pause of waitsFor === 'oneLook' ? [0] : PAUSES) {
      await delay(pause)
      // Whoever has logged in meanwhile has payments of their own.
      if (!all().some(({ id }) => id === payment.id)) return 'earlier'
      const answer = await optional(ask(payment), LIMIT)
      if (!answer) return 'pending'
      const { verdict, found } = answer
      if (verdict === 'paid') return countNow(payment)
      if (verdict === 'over') return 'pending'
      // Whoever has gone on hears of it the next time, where nobody can be asked now.
      if (!found && waitsFor === 'nothing') return 'pending'
    }
    return 'pending'
  }

  /** Whoever pays has called it off, or the pay app has refused it. The back end may still learn of money for a while. */
  const callOff = ({ id }: Entry) => note(id, { isCalledOff: true, doubtEnds: doubtFromNow() })

  /**
   * Learns what the pay app says to a member who no longer waits for it. One that is paid stays in question, so that it
   * takes the place of the next one.
   */
  async function hear(payment: Entry, later: Promise<PayAppAnswer>) {
    if ((await later) === 'paid') return
    callOff(payment)
    await askNow(payment)
  }

  /** Looks what has come of a payment after what the pay app has said. An answer without its word is proof enough. */
  async function conclude(payment: Entry, said: Said | 'unknown' | void): Promise<PayEnd> {
    if (!said) return countNow(payment)
    if (said === 'paid') {
      const arriving = arrives(payment)
      return waitsFor === 'nothing' ? 'paid' : arriving
    }
    if (said === 'unknown') note(payment.id, { doubtEnds: doubtFromNow() })
    else if (typeof said === 'object') hear(payment, said.later).catch(console.error)
    else callOff(payment)

    const { verdict, found } = await askNow(payment)
    if (verdict === 'paid') return countNow(payment)
    // What its member has called off is no news to them, and is asked for before the next one.
    if (!found && said !== 'cancelled') return 'unknown'
    return typeof said === 'string' ? said : 'failed'
  }

  /**
   * Makes one payment, if the member waits for it. A refusal says that nothing has been taken; no answer says nothing.
   * `wanted`: what is known of it before, where earlier ones of its kind may be for something else; `isAtOnce` as above.
   * `failure`: why it has come to nothing, which is no news to whoever has left, or has logged in since.
   */
  async function pay(
    begin: () => Promise<Attempt<Payment>>,
    pass: Pass,
    wanted?: Payment,
    isAtOnce?: boolean,
  ): Promise<{ end: PayEnd; earlier?: Earlier; failure?: unknown }> {
    const key = [kind, thing].join()
    const entered = Promise.resolve(entering.get(key)).then(() => prepare(begin, pass, wanted, isAtOnce))
    entering.set(key, Promise.allSettled([entered]))
    const attempt = await entered
    if (attempt.end) return attempt

    const { payment, send } = attempt
    const said = await send().catch(async (failure: unknown) => {
      if (!isRefusal(failure)) return 'unknown' as const
      forget(payment.id)
      await takeBack?.(payment).catch(console.error)
      throw failure
    })
    return { end: await conclude(payment, said) }
  }

  return { ...memory, look, overlaps, count, settle, mayPay, pay }
}
