import { confirm, toast } from '@/platform/feedback'
import type { PayAppAnswer } from '@/platform/payment'
import type { Pass } from '@/runtime'
import { isRefusal, LIMIT, optional, PATIENCE } from '@/utils/failures'
import { delay } from '@/utils/time'
import type { Readable } from '@/utils/values'
import { paymentMemory, type Known, type PaymentKind } from './memory'
import { doubtFromNow, verdictOn, type PayState, type Traces } from './verdict'

/** What is said when the back end can't be asked whether a payment has been made. */
export const RESULT_UNKNOWN = '网络异常，暂时查不到支付结果，请稍后再试'
/** What is said when the pay app has taken the money, and the order doesn't show it yet. */
export const PAYMENT_PENDING = '支付处理中，请稍后在订单中查看'

const PAUSES = [0, 2000, 2000, 2000, 2000]

/** What is paid for, and how to find out whether it has been paid. */
export interface Purpose<Payment, Found> {
  kind: PaymentKind
  /** Which one of its kind, such as the id of a gift. Payments for different things don't hold one another back. */
  thing?: Readable
  /** For the question "{name}仍在处理中，{again}，是否继续？". By default it speaks of an order. */
  name?: string
  again?: string
  /** What is said when an earlier payment turns out to have succeeded. */
  told?: string
  /** Asks the back end for the state of a payment: by its order, or by what is new in the member's records. */
  look: (payment: Payment & Traces) => Promise<Found>
  /** Called once when a payment has succeeded, to take what was bought out of the cart. */
  paid?: (payment: Payment) => void
  /** Cancels an order that won't be paid, at the back end. */
  takeBack?: (payment: Payment) => Promise<unknown>
  /**
   * How long the member waits for the back end to confirm what a pay app calls paid: by default, some seconds.
   * `nothing`: not at all. `oneLook`: for one answer, since the next page shows the state of the order.
   */
  waitsFor?: 'nothing' | 'oneLook'
  /** The next payment uses the same order if it is unpaid. So the memory keeps payments that were called off. */
  takesUp?: boolean
  /** All payments are for one and the same order, so that a second one would bring the member nothing. */
  isOneOrder?: boolean
  /** Whether two payments are for the same purchase. By default, all of this kind and `thing` are. */
  isSame?: (one: Payment, other: Payment) => boolean
  /** Whether two purchases have something in common, so that it could be paid for twice. By default, all have. */
  overlaps?: (one: Payment, other: Payment) => boolean
}

/** What a pay app says of a payment. `later`: the member has closed the popup before the pay app said anything. */
export type Said = PayAppAnswer | { later: Promise<PayAppAnswer> }

interface Attempt<Payment> {
  /** What the memory keeps, so that the payment can be looked up later. */
  payment: Payment & Traces
  /** Takes the money. Gives what the pay app says; nothing without a pay app, when the answer proves the payment. */
  send: () => Promise<Said | void>
}

/** What the check for earlier payments has to know of the next one. */
interface Before<Entry> {
  /** The earlier payments that may be for the same thing; by default, all that are known. */
  among?: Entry[]
  /** Whether the order on the page may be paid already, so that the member has to be asked. */
  isOpen?: boolean
  /** Whether the earlier and the next payment are for the same order. */
  isSameOrder?: boolean
  /** Whether the next payment takes the money at once, without a pay app in which the member could still stop. */
  isAtOnce?: boolean
  /** Called when the back end has been asked for the earlier payments, before any question to the member. */
  asked?: () => void
}

/**
 * How a payment has ended. `pending`: the pay app says "paid", but the back end doesn't yet. `earlier`: an earlier
 * payment has succeeded instead, or the member has already been told of this one. `declined`: the member didn't want to
 * pay again, or left before the payment was made.
 */
export type PayEnd = 'paid' | 'pending' | 'cancelled' | 'failed' | 'unknown' | 'earlier' | 'declined'

/** Asks whether the member wants to pay although an earlier payment may still succeed. */
export const confirmAnother = (earlier: string, again: string, pass: Pass): Promise<boolean> =>
  confirm({ title: '提示', text: `${earlier}仍在处理中，${again}，是否继续？` }, pass)

/**
 * Asks whether to pay an order again that may be paid already, which would bring the member nothing. `refusal`: why the
 * earlier payment wasn't completed.
 */
export function confirmOnceMore(pass: Pass, { refusal }: { refusal?: string } = {}): Promise<boolean> {
  const earlier = refusal ? `上次支付未完成：${refusal}。` : '该订单可能已支付成功，请先查看是否已扣款，以免重复支付。'
  return confirm({ title: '提示', text: `${earlier}是否继续支付？` }, pass)
}

/**
 * For each thing, the last payment that was being prepared. The next one waits until that one is in the memory:
 * otherwise neither would find the other, and both would go out without a question.
 */
const entering = new Map<string, Promise<unknown>>()

/** Makes payments of one kind. Those whose outcome isn't known are looked up before the next one takes money. */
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

  /**
   * Forgets a payment that has succeeded, and the earlier ones for the same purchase. True only for the first call, so
   * that the member is told once.
   */
  function count(id?: number): boolean {
    const payment = all().find(kept => kept.id === id)
    if (!payment) return false
    forget(...all().flatMap(other => (other.id <= payment.id && isSame(other, payment) ? [other.id] : [])))
    paid?.(payment)
    return true
  }

  /**
   * Asks the back end what has come of a payment. If it is over, cancels its order, and forgets it once no money can
   * arrive any more. With `takesUp`, a payment that was called off stays in the memory for the next one.
   */
  async function findOutcome(payment: Entry) {
    // Read these before asking. If the payment is called off while the back end answers, an "unpaid" may be older than
    // that, and must not end the payment: money may still arrive.
    const { isCalledOff, doubtEnds } = all().find(({ id }) => id === payment.id) ?? payment
    const found = await look(payment).catch(console.error)
    const verdict = verdictOn(found?.state, { isCalledOff, doubtEnds })
    const waits = takesUp && isCalledOff && found?.state !== 'closed'
    const isOver = verdict === 'over' && !waits
    // After a cancellation, money may still arrive until `doubtEnds`: keep the payment until then.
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
   * Looks up several payments side by side. Tells the member of those that have succeeded, even if an answer comes
   * after `patience` ms. Gives one that has succeeded by then, and those that are still `open`.
   */
  async function askAll(payments: Entry[], patience = PATIENCE) {
    const counted: Earlier[] = []
    const open = new Set(payments)
    const asking = payments.map(async payment => {
      const { found, verdict, takenBack } = await findOutcome(payment)
      await takenBack
      if (verdict !== 'open') open.delete(payment)
      if (verdict !== 'paid' || !found) return
      counted.push({ ...found, payment })
      if (count(payment.id)) toast(told, { icon: 'success' })
    })
    await optional(Promise.all(asking), patience)
    return { earlier: counted[0], open: [...open] }
  }

  /** Looks up all earlier payments, and gives one that has succeeded, if there is one. */
  const settle = async (): Promise<{ earlier?: Earlier }> => askAll(all())

  /**
   * Looks up the earlier payments before the next one. `earlier`: one that has succeeded, and takes the place of the
   * next. `doubts`: those that may still succeed, about which the member is asked. `isWanted`: the next payment may go
   * out.
   */
  async function mayPay(
    pass: Pass,
    { among = all(), isOpen = false, isSameOrder = isOneOrder, isAtOnce, asked = () => {} }: Before<Entry> = {},
  ): Promise<{ earlier?: Earlier; isWanted: boolean; doubts: Entry[] }> {
    const isInDoubt = ({ isUnpaid }: Traces) => isAtOnce || !isUnpaid
    // If the member won't be asked, only the back end's answer can prevent a second payment: wait longer for it.
    const { earlier, open } = await askAll(among, isOpen || among.some(isInDoubt) ? PATIENCE : LIMIT)
    if (!pass()) return { isWanted: false, doubts: [] }
    asked()
    if (earlier) return { earlier, isWanted: false, doubts: [] }
    // Read the memory again: another look-up may have ended some of them meanwhile.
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

    // An earlier payment may have succeeded while the member was asked and this one was prepared: look once more.
    const { earlier: counted } = await askAll(doubts, LIMIT)
    if (counted || !pass()) {
      void takeBack?.(payment).catch(console.error)
      return counted ? { end: 'earlier' as const, earlier: counted } : { end: 'declined' as const }
    }
    const id = keep(payment)
    return { payment: { ...payment, id }, send }
  }

  /** Ends the present payment as a success. It is `earlier` if another look-up has already told the member. */
  const countNow = ({ id }: Entry) => (count(id) ? 'paid' : 'earlier')

  /** Looks up the present payment. Without an answer after some seconds, it counts as open. */
  async function askNow(payment: Entry) {
    const answer = await optional(findOutcome(payment))
    if (answer?.takenBack) await optional(answer.takenBack)
    return answer ?? { verdict: 'open' as const, found: undefined }
  }

  /** Waits until the back end knows of the money that a pay app has taken; `pending` if that takes too long. */
  async function arrives(payment: Entry): Promise<'paid' | 'pending' | 'earlier'> {
    for (const pause of waitsFor === 'oneLook' ? [0] : PAUSES) {
      await delay(pause)
      // Another look-up has already told the member, or somebody else has logged in, who has payments of their own.
      if (!all().some(({ id }) => id === payment.id)) return 'earlier'
      const answer = await optional(findOutcome(payment), LIMIT)
      if (!answer) return 'pending'
      const { verdict, found } = answer
      if (verdict === 'paid') return countNow(payment)
      if (verdict === 'over') return 'pending'
      // The member has already gone on. The payment stays in the memory, and is looked up before the next one.
      if (!found && waitsFor === 'nothing') return 'pending'
    }
    return 'pending'
  }

  /** Notes that the member has called the payment off or the pay app refused it. Money may still arrive for a while. */
  const callOff = ({ id }: Entry) => note(id, { isCalledOff: true, doubtEnds: doubtFromNow() })

  /**
   * Waits for what the pay app says after the member has closed the popup. A payment that is paid stays in the memory:
   * the next one finds it there and isn't made.
   */
  async function hear(payment: Entry, later: Promise<PayAppAnswer>) {
    if ((await later) === 'paid') return
    callOff(payment)
    await askNow(payment)
  }

  /** Finds out how a payment has ended. `said`: the pay app's word; nothing if the back end's answer proves it. */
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
    // A member who has cancelled needn't hear that the outcome is unknown: it is looked up before the next payment.
    if (!found && said !== 'cancelled') return 'unknown'
    return typeof said === 'string' ? said : 'failed'
  }

  /**
   * Makes one payment, unless an earlier one has succeeded, or the member declines or has left. Rejects when `begin`
   * fails or the back end refuses: no money has been taken then. `begin` prepares it, for example by making an order.
   * `wanted`: what it is for, if earlier payments of this kind may be for something else. `isAtOnce`: see `Before`.
   * `failure`: why `begin` has failed, if the member had left by then.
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
