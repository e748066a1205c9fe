import { confirm, toast } from '@/platform/feedback'
import type { PayAppAnswer } from '@/platform/payment'
import type { Pass } from '@/runtime'
import { isRefusal, LIMIT, optional, PATIENCE } from '@/utils/failures'
import { delay } from '@/utils/time'
import type { Readable } from '@/utils/values'
import { paymentMemory, type Known, type PaymentKind } from './memory'
import { doubtFromNow, verdictOn, type PayState, type Traces } from './verdict'

/** Shown when the back end can't be asked whether a payment has succeeded. */
export const RESULT_UNKNOWN = '网络异常，暂时查不到支付结果，请稍后再试'
/** Shown when the pay app has taken the money, and the back end doesn't know of the payment yet. */
export const PAYMENT_PENDING = '支付处理中，请稍后在订单中查看'

const PAUSES = [0, 2000, 2000, 2000, 2000]

/** What is paid for, and how to find out whether it has been paid. */
export interface Purpose<Payment, Found> {
  kind: PaymentKind
  /** What exactly is paid for, such as a gift's id. Only earlier payments for the same `thing` are checked. */
  thing?: Readable
  /** `name` and `again` fill the question "{name}仍在处理中，{again}，是否继续？". By default, it is about an order. */
  name?: string
  again?: string
  /** The text that tells the member that an earlier payment has succeeded. */
  told?: string
  /** Asks the back end for the state of a payment. For example, loads its order, or looks for a new purchase. */
  look: (payment: Payment & Traces) => Promise<Found>
  /** Called once when a payment has succeeded, to take what was bought out of the cart. */
  paid?: (payment: Payment) => void
  /** Cancels an order that won't be paid, at the back end. */
  takeBack?: (payment: Payment) => Promise<unknown>
  /**
   * How long the member waits until the back end confirms a payment that the pay app calls paid. By default, some
   * seconds. `nothing`: not at all. `oneLook`: until the first answer, since the next page shows the order's state.
   */
  waitsFor?: 'nothing' | 'oneLook'
  /**
   * True when the next payment uses the order of the last one, if that order is still unpaid. So payments that were
   * called off stay in the list of unfinished payments (`memory.ts`).
   */
  takesUp?: boolean
  /** True when all payments are for one and the same order, so that paying twice would bring the member nothing. */
  isOneOrder?: boolean
  /** Whether two payments are for the same purchase. By default, all of this kind and `thing` are. */
  isSame?: (one: Payment, other: Payment) => boolean
  /** Whether two purchases have goods in common, which the member could pay for twice. By default, all do. */
  overlaps?: (one: Payment, other: Payment) => boolean
}

/** The pay app's answer or, if the member has closed the popup without waiting for it, a promise of it (`later`). */
export type Said = PayAppAnswer | { later: Promise<PayAppAnswer> }

interface Attempt<Payment> {
  /** What the list of unfinished payments (`memory.ts`) keeps, so that the app can check the payment later. */
  payment: Payment & Traces
  /** Takes the money. Gives what the pay app says, or nothing if the back end itself has confirmed the payment. */
  send: () => Promise<Said | void>
}

/** What `checkEarlier` has to know when it checks earlier payments before the next one. */
interface Before<Entry> {
  /** The earlier payments to check. By default, all that are unfinished. */
  among?: Entry[]
  /** True when the order on the page may be paid already: the member is then asked whether to pay again. */
  isOpen?: boolean
  /** Whether the earlier and the next payment are for the same order. */
  isSameOrder?: boolean
  /** Whether the next payment takes the money at once, without a pay app in which the member could still stop. */
  isAtOnce?: boolean
  /** Called when the earlier payments have been checked, before any question to the member. */
  asked?: () => void
}

/**
 * `pending`: the pay app says "paid", but the back end doesn't yet. `earlier`: an earlier payment has succeeded. Also
 * given when there is nothing left to tell: the member already knows that this payment has succeeded, or somebody else
 * has logged in. `declined`: the member didn't want to pay again, or left before paying.
 */
export type PayEnd = 'paid' | 'pending' | 'cancelled' | 'failed' | 'unknown' | 'earlier' | 'declined'

/** Asks whether the member wants to pay although an earlier payment may still succeed. */
export const confirmAnother = (earlier: string, again: string, pass: Pass): Promise<boolean> =>
  confirm({ title: '提示', text: `${earlier}仍在处理中，${again}，是否继续？` }, pass)

/** Asks whether to pay for an order that may be paid already. `refusal`: why the earlier payment wasn't completed. */
export function confirmOnceMore(pass: Pass, { refusal }: { refusal?: string } = {}): Promise<boolean> {
  const earlier = refusal ? `上次支付未完成：${refusal}。` : '该订单可能已支付成功，请先查看是否已扣款，以免重复支付。'
  return confirm({ title: '提示', text: `${earlier}是否继续支付？` }, pass)
}

/**
 * For each `kind` and `thing`, the last payment that the app has begun to prepare. The next payment waits until that
 * one is in the list of unfinished payments. Otherwise neither would find the other, and the member could pay twice.
 */
const entering = new Map<string, Promise<unknown>>()

/** Makes payments of one kind. Before each payment, asks the back end about earlier ones whose outcome isn't known. */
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
   * Called when a payment has succeeded. Removes it and the earlier payments for the same purchase from the list of
   * unfinished payments. Gives true only for the first call, so that the member is told once.
   */
  function forgetPaid(id?: number): boolean {
    const payment = all().find(kept => kept.id === id)
    if (!payment) return false
    forget(...all().flatMap(other => (other.id <= payment.id && isSame(other, payment) ? [other.id] : [])))
    paid?.(payment)
    return true
  }

  /**
   * Asks the back end how a payment has ended. If it won't succeed any more, cancels its order, and removes the payment
   * from the list once no more money can arrive. With `takesUp`, one that was called off stays until its order closes.
   */
  async function findOutcome(payment: Entry) {
    // Read these before asking the back end. If the payment is called off during the request, the back end may have
    // answered "unpaid" before that. Such an answer must not end the payment, since money may still arrive.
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
   * Asks the back end about several payments, and tells the member if one has succeeded, however late the answer comes.
   * After `patience` ms at most, gives an `earlier` payment that has succeeded, and those that are still `open`.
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
      if (forgetPaid(payment.id)) toast(told, { icon: 'success' })
    })
    await optional(Promise.all(asking), patience)
    return { earlier: counted[0], open: [...open] }
  }

  /** Asks the back end about all unfinished payments. Gives one that has succeeded, if there is one. */
  const settle = async (): Promise<{ earlier?: Earlier }> => askAll(all())

  /**
   * Checks the earlier payments before the next one. `earlier`: an earlier payment that has succeeded, so that the next
   * one isn't needed. `doubts`: earlier payments that may still succeed. `isWanted`: true when the next payment may be
   * made; if there are doubts, the member has agreed to it.
   */
  async function checkEarlier(
    pass: Pass,
    { among = all(), isOpen = false, isSameOrder = isOneOrder, isAtOnce, asked = () => {} }: Before<Entry> = {},
  ): Promise<{ earlier?: Earlier; isWanted: boolean; doubts: Entry[] }> {
    const isInDoubt = ({ isUnpaid }: Traces) => isAtOnce || !isUnpaid
    // If the member won't be asked, only the back end's answer can prevent a second payment: wait longer for it.
    const { earlier, open } = await askAll(among, isOpen || among.some(isInDoubt) ? PATIENCE : LIMIT)
    if (!pass()) return { isWanted: false, doubts: [] }
    asked()
    if (earlier) return { earlier, isWanted: false, doubts: [] }
    // Read the list of unfinished payments again: another check may have removed some of them meanwhile.
    const doubts = all().filter(known => isInDoubt(known) && open.some(({ id }) => id === known.id))
    if (!isOpen && !doubts.length) return { isWanted: true, doubts }
    return { isWanted: await (isSameOrder ? confirmOnceMore(pass) : confirmAnother(name, again, pass)), doubts }
  }

  /** Prepares a payment, and adds it to the list of unfinished payments before any money is taken. */
  async function prepare(begin: () => Promise<Attempt<Payment>>, pass: Pass, wanted?: Payment, isAtOnce?: boolean) {
    const among = all().filter(known => !wanted || isSame(known, wanted))
    const { earlier, isWanted, doubts } = await checkEarlier(pass, { among, isAtOnce })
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

  /** Called when the present payment has succeeded. Gives `earlier` if another check has already told the member so. */
  const countNow = ({ id }: Entry) => (forgetPaid(id) ? 'paid' : 'earlier')

  /** Asks the back end about the present payment. If no answer comes within some seconds, the payment stays `open`. */
  async function askNow(payment: Entry) {
    const answer = await optional(findOutcome(payment))
    if (answer?.takenBack) await optional(answer.takenBack)
    return answer ?? { verdict: 'open' as const, found: undefined }
  }

  /** Waits until the back end knows of the money that a pay app has taken; `pending` if that takes too long. */
  async function arrives(payment: Entry): Promise<'paid' | 'pending' | 'earlier'> {
    for (const pause of waitsFor === 'oneLook' ? [0] : PAUSES) {
      await delay(pause)
      // If the payment has left the list, another check has told the member of it, or somebody else has logged in.
      if (!all().some(({ id }) => id === payment.id)) return 'earlier'
      const answer = await optional(findOutcome(payment), LIMIT)
      if (!answer) return 'pending'
      const { verdict, found } = answer
      if (verdict === 'paid') return countNow(payment)
      if (verdict === 'over') return 'pending'
      // The member isn't waiting for this. The payment stays in the list, and is checked before the next one.
      if (!found && waitsFor === 'nothing') return 'pending'
    }
    return 'pending'
  }

  /** Notes that the member has called the payment off or the pay app refused it. Money may still arrive for a while. */
  const callOff = ({ id }: Entry) => note(id, { isCalledOff: true, doubtEnds: doubtFromNow() })

  /**
   * Waits for the pay app's answer after the member has closed the popup. If it is "paid", the payment stays in the
   * list of unfinished payments: before the next payment, the app finds out that this one has succeeded.
   */
  async function hear(payment: Entry, later: Promise<PayAppAnswer>) {
    if ((await later) === 'paid') return
    callOff(payment)
    await askNow(payment)
  }

  /**
   * Finds out how a payment has ended. `said`: the pay app's answer; nothing if the back end itself has confirmed the
   * payment, and `unknown` if the request to pay has failed without a refusal.
   */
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
   * fails or the back end refuses: no money has been taken then.
   * `begin`: prepares the payment, for example by creating an order. `isAtOnce`: see `Before`.
   * `wanted`: what the payment is for. If given, only earlier payments for the same purchase are checked.
   * `failure`, in the result: why `begin` has failed, if the member had left by then.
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

  return { ...memory, look, overlaps, forgetPaid, settle, checkEarlier, pay }
}
