import { computed, reactive, ref, toRef, watch, type Ref } from 'vue'
import { usePoll } from '@/components/usePoll'
import { hideLoading, showLoading, toast } from '@/platform/feedback'
import { leaveFor, onEnter, onHide, openUrl, type Pass, takePass, topPage, useBusy, usePage } from '@/runtime'
import type { PayOrderResult } from '@/types'
import { failureText, isRefusal, lookUp, optional } from '@/utils/failures'
import { num, textOf, type Readable } from '@/utils/values'
import { cancellationsSettled } from './cancellations'
import { payChannels, type PayChannel } from './channels'
import { payApps, QUERIES, type PayAppFailure, type PayPage } from './payApps'
import { RESULT_UNKNOWN } from './payments'
import { useCurrentPayment, type ChannelOrder, type ChannelPayments } from './useCurrentPayment'
import { failedText, verdictOn, type PayState } from './verdict'

const states: Record<number, PayState> = { 1: 'paid', 2: 'failed', '-1': 'paying' }

/** What the `status` of an order says of its payment. */
export const payState = (status: Readable): PayState => states[num(status, NaN)] ?? 'unpaid'

interface Cashier<Order, Bill> {
  payments: ChannelPayments<Order, Bill>
  /** The order's number; empty until there is an order. After a reload, the list of unfinished payments gives it. */
  orderno: Ref<string>
  /** True when another phone may be paying the same order. The app then loads the order's state before each payment. */
  isShared?: boolean
  /** What is bought, and for how much. Only for pages that open before there is an order. */
  bill?: Bill
  /**
   * Runs before the pay app opens: creates the order, if there is none, and sends the pay request. It must check `pass`
   * after each wait, and call `doubt` before a request that itself takes the money. If it rejects with a `msg` and
   * without `mayHavePaid`, nothing has been paid. After any other failure, the app checks whether the order is paid.
   */
  begin?: (payName: string, pass: Pass, doubt: () => void) => Promise<PayOrderResult | void>
  /**
   * Only if the mini program creates the order: gives the numbers of the orders that the member already has for the
   * same thing. An order with another number is then taken for the new one.
   */
  orders?: () => Promise<string[]>
  /** The ways to pay. At first, the first one that isn't `disabled` is chosen. */
  channels?: PayChannel[]
  /** What is left to pay. */
  due: () => Readable
  miniProgram: () => PayPage
  /** The page that a paid order leads to. */
  success: (order: Order) => string
  /** The page that shows what an earlier payment has bought. */
  record?: (order: Order) => string
  /** Shows an order whose payment has ended without success. */
  detail?: () => unknown
  /** How many times the app may ask for the order again after the pay request's answer has said that it is paid. */
  budget?: number
  /** The time between two queries, in ms. */
  pause?: number
  /** Tells in a toast, and not in a dialog, why a payment hasn't succeeded. */
  briefly?: boolean
  /** `failed`: shown when a payment couldn't be started. `pending`: shown when it may still succeed. */
  texts?: { failed?: string; pending?: string }
}

/**
 * Pays in the app of the chosen channel, such as Alipay, and then asks the back end whether the order is paid. One
 * attempt runs at a time. Before each further attempt, the app checks the order, so that nobody pays twice.
 * Unlike `pay` of `paymentsOf`, this stores each step, since phones may close the app meanwhile.
 */
export function useChannelPayment<Order, Bill = never>({
  payments,
  orderno,
  isShared,
  bill,
  channels = payChannels,
  due,
  begin,
  orders,
  miniProgram,
  success,
  record = success,
  detail,
  budget = 1,
  pause,
  briefly,
  texts: { failed = '发起支付失败', pending = '支付超时，请重新支付！' } = {},
}: Cashier<Order, Bill>) {
  const page = usePage()
  const isHere = () => page === topPage.value
  // If all are disabled, an order with nothing left to pay still goes through, by the pay request for Alipay.
  const { name: usual } =
    channels.find(({ disabled }) => !disabled) ?? channels.find(({ name }) => name === '支付宝') ?? channels[0]!
  const current = useCurrentPayment(payments, orderno, usual, bill)
  const { progress, goesOn } = current
  const requesting = ref(false)
  const dialogs = reactive({
    payName: toRef(progress, 'payName'),
    asking: false,
    ended: false,
    message: '',
    walletMissing: false,
    detail: computed(() => (orderno.value ? detail : undefined)),
    onAnswer,
    onClose: () => Object.assign(dialogs, { asking: false, ended: false }),
  })

  /** Asks the back end for the order, and notes the result in the list of unfinished payments (`memory.ts`). */
  async function find(): Promise<ChannelOrder<Order>> {
    const found = await payments.look({ ...current.inMemory(), orderno: orderno.value, bill })
    if (found.state === 'failed' || (found.state === 'unpaid' && progress.isDenied)) current.callOff()
    if (found.state === 'closed') current.forget()
    // If the page opened without an order, the next attempt creates a new order when the last one is closed.
    orderno.value = bill && found.state === 'closed' ? '' : (found.orderno ?? orderno.value)
    current.goOn()
    return found
  }

  const findNow = () => optional(lookUp(find))

  const poll = usePoll({
    pause,
    ask: () => lookUp(find),
    take(found, last) {
      if (found.state === 'paid') return leave(found.order)
      if (found.state === 'failed') return end(failedText(found.msg))
      if (found.state !== 'paying') return end('支付失败，请重新支付！')
      if (last) return end(pending)
      current.goOn({ queries: progress.queries + 1 })
      return true
    },
    failed: failure => end(failureText(failure, RESULT_UNKNOWN), progress.limit),
  })

  function query(limit: number) {
    dialogs.asking = false
    current.goOn({ limit })
    poll.start(limit - progress.queries)
  }

  function onAnswer(isPaid: boolean) {
    current.goOn({ isDenied: !isPaid })
    if (isPaid || !orders) return query(isPaid ? QUERIES : 1)
    // Even without a payment, the mini program may have created an order: the next attempt looks for that order first.
    current.callOff()
    end('')
  }

  function leave(order: Order) {
    if (!isHere()) return
    payments.forgetPaid(current.id())
    void leaveFor(success(order))
  }

  /**
   * Tells the member how the attempt has ended. `limit` is only given if the state of the order couldn't be loaded: how
   * many times the app may ask again, at the next tap or when it starts again on this page.
   */
  function end(message: string, limit?: number) {
    if (!isHere()) return
    dialogs.asking = false
    current.goOn({ away: false, limit })
    if (briefly) toast(message || '支付错误')
    else Object.assign(dialogs, { ended: true, message: message || '支付失败，请重新支付' })
  }

  /**
   * If an `earlier` payment has succeeded, opens the page that shows what it has bought, and gives true. The present
   * page closes if that payment was made on it. Otherwise it stays open below.
   */
  async function show({ earlier }: Pick<Awaited<ReturnType<typeof payments.settle>>, 'earlier'>): Promise<boolean> {
    if (earlier && isHere()) await (earlier.payment.id === current.id() ? leaveFor : openUrl)(record(earlier.order))
    return !!earlier
  }

  /**
   * Checks whether the member may pay now: first the order of this page, then the earlier payments. If one of them has
   * succeeded, opens the page that shows it. If this order is still being paid, goes on waiting for its result.
   */
  async function checkMayPay(pass: Pass): Promise<boolean> {
    // This page may have created an order that is no longer in the list of unfinished payments. Ask for that order,
    // too: if it is closed, the member needs a new one.
    const isKnown = current.inMemory() || (bill && current.id() && orderno.value)
    const found = isKnown || isShared ? await findNow() : undefined
    if (found?.state === 'paid') {
      leave(found.order)
      return false
    }
    // The order is being paid, and the last poll got no answer: go on with that poll instead of paying again.
    if (found?.state === 'paying' && progress.limit !== undefined) {
      current.goOn({ queries: 0 })
      query(progress.limit)
      return false
    }
    const own = current.inMemory()
    const wanted = { orderno: orderno.value, bill }
    const others = payments.all().filter(other => other.id !== own?.id && payments.overlaps(other, wanted))
    // An order in the state "paying" may still get paid, even if the member has said that they haven't paid. But with
    // `orders`, this state may only mean that the mini program hasn't created an order yet.
    const isUnderWay = found?.state === 'paying' && !orders
    const isOpen = isUnderWay || (!!own && verdictOn(found?.state, own) === 'open')
    const asked = () => void (requesting.value = false)
    const next = { among: others, isOpen, isSameOrder: isOpen && !!orderno.value, asked }
    const { earlier, isWanted } = await payments.checkEarlier(pass, next)
    if ((await show({ earlier })) || !isWanted) return false
    requesting.value = true
    // The order may have been paid while the member thought about the question: look once more.
    const newest = isOpen ? await findNow() : undefined
    if (newest?.state === 'paid') leave(newest.order)
    return newest?.state !== 'paid'
  }

  /** Sends the pay request and opens the pay app. Uses an unpaid order again, so that there are never two. */
  async function start(pass: Pass) {
    const { payName } = progress
    const { disabled, note } = channels.find(({ name }) => name === payName)!
    if (disabled && num(due())) return end(note ?? '')
    const ordersNow = () => lookUp(orders!).catch(failure => Promise.reject({ msg: failureText(failure, failed) }))
    await current.begin(orders && ordersNow)
    if (!pass()) return
    const answer = (await begin?.(payName, pass, current.doubt)) ?? {}
    const status = textOf(answer.status) || '1111'
    requesting.value = false
    if (!pass()) return
    const isPaid =
      status === '1111' &&
      (await payApps[payName]?.({ key: answer.data?.nonceStr ?? '', miniProgram, take: current.handOver }))
    if (status === '0000') query(budget)
    else if (isPaid) query(QUERIES)
  }

  /**
   * Tells the member why an attempt has failed. Without a `msg`, or if money may have been taken, first asks the back
   * end whether the order is paid.
   */
  async function fail(failure: Partial<PayAppFailure>) {
    console.error('支付未完成:', failure)
    const { msg, mayHavePaid, isUnpaid, isMissing = false } = failure
    dialogs.walletMissing = isMissing
    const isRefused = msg && !mayHavePaid
    if (isUnpaid || (isRefusal(failure) && !mayHavePaid)) current.callOff()
    if (isRefused) {
      requesting.value = false
      end(msg)
      // Only a page that creates the order goes on, to learn whether the order is closed by now. It doesn't if the
      // attempt isn't in the list of unfinished payments: `find` could take an earlier purchase for this one.
      if (!bill || !current.inMemory()) return
    }
    const found = await optional(find())
    if (found?.state === 'paid') leave(found.order)
    else if (isRefused) return
    else if (found || msg) end(msg || failed)
    else end(RESULT_UNKNOWN, progress.limit)
  }

  /** True while `checkMayPay` runs. A page that comes into view meanwhile doesn't ask whether the member has paid. */
  let isDeciding = false
  const { busy: starting, run: payWith } = useBusy(async (_, pass: Pass) => {
    requesting.value = isDeciding = true
    try {
      await cancellationsSettled()
      if (await checkMayPay(pass).finally(() => (isDeciding = false))) await start(pass)
    } catch (failure) {
      await fail(failure as PayAppFailure)
    } finally {
      requesting.value = false
    }
  })

  const waiting = () => (requesting.value && '支付中...') || (poll.polling.value && '支付查询中...')
  watch(
    () => page.state.visible && waiting(),
    text => (text ? showLoading(text, true) : hideLoading()),
    { flush: 'sync' },
  )
  onEnter(() => {
    if (progress.away && !isDeciding) dialogs.asking = true
  })
  onHide(() => {
    if (!progress.away) return
    current.goOn({ limit: undefined })
    poll.stop()
  })
  if (progress.limit !== undefined && !progress.away) query(progress.limit)
  /**
   * Called when the page opens. If an earlier payment has succeeded, opens the page of what it has bought. Otherwise,
   * if the order of the last attempt can't be paid any more, clears its number.
   */
  async function findEarlier() {
    const isShown = await show(await payments.settle())
    if (!isShown && current.id() && !current.inMemory()) orderno.value = ''
    return isShown
  }
  const lookBack = bill && !goesOn ? findEarlier() : undefined

  return reactive({
    payName: toRef(progress, 'payName'),
    busy: computed(() => starting.value || poll.polling.value),
    lookBack,
    pay: () => payWith(takePass()),
    /** Like `pay`, for pages that wait for something between the tap and the payment. Takes the pass of that tap. */
    payWith,
    dialogs,
  })
}
