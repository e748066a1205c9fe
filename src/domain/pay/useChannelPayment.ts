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

/** What the state of an order means while it is being paid. */
export const payState = (status: Readable): PayState => states[num(status, NaN)] ?? 'unpaid'

interface Cashier<Order, Bill> {
  payments: ChannelPayments<Order, Bill>
  /** The order's number, as soon as there is one. After a reload the page finds it there again. */
  orderno: Ref<string>
  /** Another phone of the member may be paying the same order, which is asked before each payment then. */
  isShared?: boolean
  /** What is bought, and for how much, where the page makes the order. */
  bill?: Bill
  /**
   * What comes before the channel's app: the pay request, or whatever leads to an order. A failure with a `msg` says
   * that nothing has been paid; after any other one the order is asked. What takes time asks the `pass` before it sends,
   * and what pays by itself calls `doubt`.
   */
  begin?: (payName: string, pass: Pass, doubt: () => void) => Promise<PayOrderResult | void>
  /**
   * The numbers of the member's orders for the same thing. The mini program makes the order itself then, and the app knows
   * it by its being new.
   */
  orders?: () => Promise<string[]>
  /** The ways to pay; the first one that works here is chosen. */
  channels?: PayChannel[]
  miniProgram: () => PayPage
  /** The page that a paid order leads to. */
  success: (order: Order) => string
  /** The page that shows what an earlier payment has bought. */
  record?: (order: Order) => string
  /** Shows an order whose payment has ended without success. */
  detail?: () => unknown
  /** How many queries may follow the first one when the pay request finds the order paid, and how far apart. */
  budget?: number
  pause?: number
  /** Tells the end of a payment in a toast. */
  briefly?: boolean
  /** What is said of a start that came to nothing, and of a payment that may still come. */
  texts?: { failed?: string; pending?: string }
}

/**
 * Pays in the app of the chosen channel: a request, that app, and then the order, which alone knows whether it is paid.
 * One attempt runs at a time, and each further one asks the order first, so that nobody pays twice. It has a page and
 * dialogs of its own between the steps of a payment, which others make in one go.
 */
export function useChannelPayment<Order, Bill = never>({
  payments,
  orderno,
  isShared,
  bill,
  channels = payChannels,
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
  const { name: usual } = channels.find(({ disabled }) => !disabled) ?? channels[0]!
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

  /** Asks for the order, whose state alone decides. */
  async function find(): Promise<ChannelOrder<Order>> {
    const found = await payments.look({ ...current.inMemory(), orderno: orderno.value, bill })
    if (found.state === 'failed' || (found.state === 'unpaid' && progress.isDenied)) current.callOff()
    if (found.state === 'closed') current.forget()
    // A page that makes its orders makes a new one in place of one that is over.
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
    // What the mini program orders is only looked for when it is paid, or before the next attempt.
    current.callOff()
    end('')
  }

  function leave(order: Order) {
    if (!isHere()) return
    payments.count(current.id())
    void leaveFor(success(order))
  }

  /** A limit stays with a poll that has learnt nothing: the next tap, or the next start, goes on with it. */
  function end(message: string, limit?: number) {
    if (!isHere()) return
    dialogs.asking = false
    current.goOn({ away: false, limit })
    if (briefly) toast(message || '支付错误')
    else Object.assign(dialogs, { ended: true, message: message || '支付失败，请重新支付' })
  }

  /** Leads to what an earlier payment has bought. Whoever wants something else finds this page below. */
  async function show({ earlier }: Pick<Awaited<ReturnType<typeof payments.settle>>, 'earlier'>): Promise<boolean> {
    if (earlier && isHere()) await (earlier.payment.id === current.id() ? leaveFor : openUrl)(record(earlier.order))
    return !!earlier
  }

  /** Finds out what has come of earlier payments before there is another one: first of the order of this page. */
  async function mayPay(pass: Pass): Promise<boolean> {
    // An order that the page has made, and that the memory has let go of since, may be over.
    const isKnown = current.inMemory() || (bill && current.id() && orderno.value)
    const found = isKnown || isShared ? await findNow() : undefined
    if (found?.state === 'paid') {
      leave(found.order)
      return false
    }
    if (found?.state === 'paying' && progress.limit !== undefined) {
      current.goOn({ queries: 0 })
      query(progress.limit)
      return false
    }
    const own = current.inMemory()
    const wanted = { orderno: orderno.value, bill }
    const others = payments.all().filter(other => other.id !== own?.id && payments.overlaps(other, wanted))
    // Its member may have denied it before. What the mini program orders is always said to be under way.
    const isUnderWay = found?.state === 'paying' && !orders
    const isOpen = isUnderWay || (!!own && verdictOn(found?.state, own) === 'open')
    const asked = () => void (requesting.value = false)
    const next = { among: others, isOpen, isSameOrder: isOpen && !!orderno.value, asked }
    const { earlier, isWanted } = await payments.mayPay(pass, next)
    if ((await show({ earlier })) || !isWanted) return false
    requesting.value = true
    // The question has sent its member to look at the bill, and has taken a while.
    const newest = isOpen ? await findNow() : undefined
    if (newest?.state === 'paid') leave(newest.order)
    return newest?.state !== 'paid'
  }

  /** An order that may still be paid takes the next attempt as well, so that there are never two. */
  async function start(pass: Pass) {
    const { payName } = progress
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

  /** A reason says that nothing has been paid; after any other failure the order is asked. */
  async function fail(failure: Partial<PayAppFailure>) {
    console.error('支付未完成:', failure)
    const { msg, mayHavePaid, isUnpaid, isMissing = false } = failure
    dialogs.walletMissing = isMissing
    const isRefused = msg && !mayHavePaid
    if (isUnpaid || (isRefusal(failure) && !mayHavePaid)) current.callOff()
    if (isRefused) {
      requesting.value = false
      end(msg)
      // An order that the page has made may be over. Without one, only what was bought earlier would be found.
      if (!bill || !current.inMemory()) return
    }
    const found = await optional(find())
    if (found?.state === 'paid') leave(found.order)
    else if (isRefused) return
    else if (found || msg) end(msg || failed)
    else end(RESULT_UNKNOWN, progress.limit)
  }

  /** Whether the member may pay again. Until that is settled, nobody asks them about the last time. */
  let isDeciding = false
  const { busy: starting, run: payWith } = useBusy(async (_, pass: Pass) => {
    requesting.value = isDeciding = true
    try {
      await cancellationsSettled()
      if (await mayPay(pass).finally(() => (isDeciding = false))) await start(pass)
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
  /** Who comes back to buy the same once more learns at once that it is paid, and doesn't pay for an order that is over. */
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
    /** For a page that has waited for something since the tap. */
    payWith,
    dialogs,
  })
}
