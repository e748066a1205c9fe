import { computed, reactive, ref, toRef, watch, type Ref } from 'vue'
import { usePoll } from '@/components/usePoll'
import { hideLoading, showLoading, toast } from '@/platform/feedback'
import { log4js } from '@/platform/log4js'
import { appTomini } from '@/platform/outside'
import { openPayAddress, startPay } from '@/platform/payment'
import { leaveFor, onHide, onShow, topPage, usePage } from '@/runtime'
import { miniPrograms } from '@/settings'
import type { PayOrderResult } from '@/types'
import { useBusy } from '@/utils/busy'
import { failureText, unlessLost } from '@/utils/failures'
import { num, type Readable } from '@/utils/values'
import { payChannels, type PayChannel } from './channels'
import type { OpenPayments, PayState } from './openPayments'
import { type ChannelEntry, useOpenPayment } from './useOpenPayment'

const states: Record<number, PayState> = { 1: 'paid', 2: 'failed', '-1': 'paying' }

/** What the state of an order means while it is being paid. */
export const payState = (status: Readable): PayState => states[num(status, NaN)] ?? 'unpaid'

interface ChannelPayment<Order, Bill> {
  /** Where the payments of this kind are kept whose outcome nobody knows. */
  memory: OpenPayments<ChannelEntry<Bill>>
  /** The order's number, as soon as there is one. After a reload the page finds it there again. */
  orderno: Ref<string>
  /** Another phone of the member may be paying the same order, which is asked before each payment then. */
  isShared?: boolean
  /** What is bought, and for how much, where the page makes the order. */
  bill?: Bill
  /**
   * What comes before the channel's app: the pay request, or whatever leads to an order. A failure with a `msg` says
   * that nothing has been paid; after any other one the order is asked.
   */
  begin?: (payName: string) => Promise<PayOrderResult | void>
  /**
   * The number of the member's newest order. The mini program makes the order itself then, and the app knows it by its
   * being new.
   */
  newest?: () => Promise<string | undefined>
  /** The ways to pay; the first one that works here is chosen. */
  channels?: PayChannel[]
  /** The page of the app's own mini program that takes WeChat payments; its query goes there as it is. */
  miniProgram: () => { path: string; query: Record<string, Readable>; version?: string }
  /** Asks for the order, whose state alone decides. */
  findOrder: (orderno: string) => Promise<{ state: PayState; order: Order; msg?: string }>
  /** The page that a paid order leads to. */
  success: (order: Order, bill?: Bill) => string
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

/** How many queries may follow the first one when the payment is said to be done. */
const PATIENCE = 3
/** What is said when nobody could be asked whether a payment has been made. */
export const RESULT_UNKNOWN = '网络异常，暂时查不到支付结果，请稍后再试'
const walletEnds: Record<number, string> = {
  '-3': '请安装云闪付APP后再进行支付！',
  '-2': '用户取消支付',
  '-1': '支付失败',
}

/**
 * Pays in the app of the chosen channel: a request, that app, and then the order, which alone knows whether it is paid.
 * One attempt runs at a time, and each further one asks the order first, so that nobody pays twice. The mall, the points
 * shop and recharges pay in ways of their own.
 */
export function useChannelPayment<Order, Bill = never>({
  memory,
  orderno,
  isShared,
  bill,
  channels = payChannels,
  begin,
  newest,
  miniProgram,
  findOrder,
  success,
  detail,
  budget = 1,
  pause,
  briefly,
  texts: { failed = '发起支付失败', pending = '支付超时，请重新支付！' } = {},
}: ChannelPayment<Order, Bill>) {
  const page = usePage()
  const { name: usual } = channels.find(({ disabled }) => !disabled) ?? channels[0]!
  const { payment, goesOn } = useOpenPayment(memory, orderno, usual, bill)
  const requesting = ref(false)
  const dialogs = reactive({
    payName: toRef(payment, 'payName'),
    asking: false,
    ended: false,
    message: '',
    walletMissing: false,
    detail: computed(() => (orderno.value ? detail : undefined)),
    // What the mini program orders is only looked for when it is paid, or before the next attempt.
    onAnswer: (paid: boolean) => (paid || !newest ? query(paid ? PATIENCE : 1) : giveUp()),
    onClose: () => Object.assign(dialogs, { asking: false, ended: false }),
  })

  const newestNow = async () => (await newest?.()) ?? ''

  /** Nothing as long as there is no order, for instance because the mini program hasn't made it. */
  async function find() {
    if (!orderno.value) {
      const number = await newestNow()
      if (number === (payment.before ?? '')) return undefined
      orderno.value = number
    }
    const found = await findOrder(orderno.value)
    // Its page lets go of an order that is over, which nothing can pay any more.
    if (!orderno.value) payment.open = false
    return found
  }

  let isAnswered = false

  const poll = usePoll({
    pause,
    ask: () =>
      unlessLost(
        find().then(found => {
          isAnswered = true
          return found
        }),
      ),
    take(found, last) {
      if (found?.state === 'paid') return leave(found.order)
      if (found?.state === 'failed') return end(found.msg || '支付失败')
      if (found?.state === 'unpaid') return end('支付失败，请重新支付！')
      if (last) return isAnswered ? end(pending) : end(RESULT_UNKNOWN, payment.limit)
      payment.queries++
      return true
    },
    failed: failure => end(failureText(failure)),
  })

  function query(limit: number) {
    dialogs.asking = isAnswered = false
    payment.limit = limit
    poll.start(limit - payment.queries)
  }

  /** Back ends don't tell an order of the mini program that waits for its payment from one whose payment is on its way. */
  function giveUp() {
    payment.isGivenUp = true
    end('')
  }

  function leave(order: Order) {
    if (page !== topPage.value) return
    memory.count(payment.id)
    payment.open = false
    void leaveFor(success(order, bill))
  }

  /** A limit stays with a poll that has learnt nothing: the next tap, or the next start, goes on with it. */
  function end(message: string, limit?: number) {
    if (page !== topPage.value) return
    dialogs.asking = false
    Object.assign(payment, { away: false, limit })
    if (briefly) toast(message || '支付错误')
    else Object.assign(dialogs, { ended: true, message: message || '支付失败，请重新支付' })
  }

  const handOver: Record<string, (nonceStr: string) => Promise<unknown>> = {
    async 微信() {
      const { path, query, version } = miniProgram()
      const text = `即将打开【${miniPrograms.ownName}】小程序进行支付`
      const pairs = Object.entries(query).map(([name, value]) => `${name}=${value ?? ''}`)
      await appTomini({
        appid: miniPrograms.own,
        text,
        path,
        query: pairs.join('&'),
        version: version || 'release',
        mayOpen: () => (payment.away = page === topPage.value),
      }).catch(failure => {
        throw { msg: failureText(failure, '打开小程序失败') }
      })
    },
    async 支付宝(address) {
      payment.away = true
      await openPayAddress(address).catch(() => {
        throw { msg: '无法打开支付宝' }
      })
    },
    async 云闪付(tn) {
      payment.limit = PATIENCE
      const code = await startPay(tn).catch(error => {
        log4js.error('调用云闪付支付错误', error)
        throw error
      })
      if (code === -3) dialogs.walletMissing = true
      if (walletEnds[code]) throw { msg: walletEnds[code], mayHavePaid: code !== -3 }
      if (code === 0 || code === 1) query(PATIENCE)
    },
  }

  /** Asks the order itself; a paid one leads on from here. */
  async function stateNow(): Promise<PayState | undefined> {
    const found = await find()
    if (found?.state === 'paid') leave(found.order)
    return found?.state
  }

  /** Looks after the payments of earlier pages, and leads to what one of them has bought after all. */
  async function hasPaidBefore(payments = memory.all().filter(({ id }) => id !== payment.id)): Promise<boolean> {
    const found = await memory.findPaid(async ({ orderno: known, before = '' }) => {
      const number = known || (await newestNow())
      return known || number !== before ? findOrder(number) : { state: 'unpaid', order: undefined as Order }
    }, payments)
    if (!found) return false
    // Left open, the page would keep it for the next one, which would be led to the same order again.
    if (found.payment.id === payment.id) payment.open = false
    const url = success(found.order, found.payment.bill)
    if (page === topPage.value) await leaveFor(url)
    return true
  }

  /** Without it no order could be told from a new one. */
  async function markNewest() {
    payment.before = await newestNow().catch(failure => {
      throw { msg: failureText(failure, failed) }
    })
    orderno.value = ''
  }

  /**
   * Finds out what has come of earlier payments before there is another one. Gives whether there may be, and whether the
   * order of this page may still be paid by them.
   */
  async function settleEarlier(): Promise<{ mayPay: boolean; isPaying?: boolean }> {
    const state = payment.open || isShared ? await stateNow().catch(() => 'unknown') : 'unpaid'
    if (state === 'paid') return { mayPay: false }
    if (state === 'paying') payment.open = true
    if (state === 'paying' && payment.limit !== undefined) {
      payment.queries = 0
      query(payment.limit)
      return { mayPay: false }
    }
    if (state === 'unpaid' || state === 'failed' || (payment.isGivenUp && state !== 'unknown')) payment.open = false
    if (await hasPaidBefore()) return { mayPay: false }
    requesting.value = false
    const mayPay = await memory.mayPayAgain()
    if (mayPay) payment.open = false
    return { mayPay, isPaying: state === 'paying' }
  }

  const { busy: starting, run: pay } = useBusy(async () => {
    requesting.value = true
    try {
      const { mayPay, isPaying } = await settleEarlier()
      if (!mayPay) return
      requesting.value = true
      // An order that may still be paid takes the next attempt as well, so that there are never two.
      if (newest && !isPaying) await markNewest()
      Object.assign(payment, { open: true, isGivenUp: undefined, away: false, limit: undefined, queries: 0 })
      const { status = '1111', data } = (await begin?.(payment.payName)) ?? {}
      requesting.value = false
      if (page !== topPage.value) return
      if (status === '0000') query(budget)
      if (status === '1111') await handOver[payment.payName]?.(data?.nonceStr ?? '')
    } catch (failure) {
      console.error('支付未完成:', failure)
      const reason = failureText(failure)
      const isRefused = !!reason && !(failure as { mayHavePaid?: boolean }).mayHavePaid
      if (isRefused) payment.open = false
      const state = isRefused ? undefined : await stateNow().catch(() => 'unknown')
      if (state === 'unknown' && !reason) end(RESULT_UNKNOWN, payment.limit)
      else if (state !== 'paid') end(reason || failed)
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
  onShow(() => {
    if (payment.away) dialogs.asking = true
  })
  onHide(() => {
    if (!payment.away) return
    payment.limit = undefined
    poll.stop()
  })
  if (payment.limit !== undefined && !payment.away) query(payment.limit)
  /** Who comes back to buy the same once more learns at once that it is paid. */
  const lookBack = bill && !goesOn ? hasPaidBefore(memory.all()) : undefined

  return reactive({
    payName: toRef(payment, 'payName'),
    busy: computed(() => starting.value || poll.polling.value),
    /** An earlier attempt may still have paid, which the next one finds out first. */
    isOpen: computed(() => payment.open),
    lookBack,
    pay,
    dialogs,
  })
}
