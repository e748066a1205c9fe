import { computed, type Ref } from 'vue'
import { usePoll } from '@/components/usePoll'
import { tellFailure, toast } from '@/platform/feedback'
import type { PayMsg } from '@/types'
import { useBusy } from '@/utils/busy'
import { failureText, unlessLost } from '@/utils/failures'
import { WECHAT } from './channels'
import { openPayments, type PayState } from './openPayments'
import { payByWechat } from './payByWechat'

interface DirectPayment {
  /** Whether the popup that pays is open. It closes with every payment that is made or may still come. */
  show: Ref<boolean>
  /** What is bought. Something else is no second payment. */
  thing: string
  /** Pays at once, from the card or with points. */
  card: () => Promise<unknown>
  /** Gets what WeChat needs for the payment. Not every back end names its order; then the records tell of it. */
  wechat: () => Promise<(PayMsg & { orderno?: string }) | undefined>
  isPaid: (orderno: string) => Promise<boolean>
  /** The number of the newest purchase in the records. */
  newest: () => Promise<string | undefined>
  success: string
  /** Shows what has been bought. */
  done: () => void
}

/** A purchase that nobody knows the outcome of. */
interface Purchase {
  /** Its order in WeChat, empty when that has no name; absent when the card pays. */
  orderno?: string
  /** The newest purchase before one without an order's name. */
  before?: string
}

const BUDGET = 4
const PENDING = '支付处理中，请稍后在购买记录查看'

/** Pays a purchase without leaving the page, one at a time. */
export function useDirectPayment({ show, thing, card, wechat, isPaid, newest, success, done }: DirectPayment) {
  const purchases = openPayments<Purchase>(thing, '购买')
  let current = 0

  function finish() {
    purchases.end(current)
    toast(success)
    show.value = false
    done()
  }

  /** Whoever has paid isn't asked to pay again. */
  function leave(reason: string) {
    show.value = false
    toast(reason)
  }

  const isMade = ({ orderno, before }: Purchase) => (orderno ? isPaid(orderno) : newest().then(last => last !== before))

  /** What WeChat has taken may take a while to arrive; what the card pays is in the records at once. */
  const find = async (purchase: Purchase): Promise<{ state: PayState }> => {
    if (await isMade(purchase)) return { state: 'paid' }
    return { state: purchase.orderno === undefined ? 'unpaid' : 'paying' }
  }

  let inWechat: Purchase
  const poll = usePoll({
    // No answer says nothing about the payment.
    ask: () => unlessLost(isMade(inWechat)),
    take(paid, last) {
      if (paid) return finish()
      if (!last) return true
      leave(PENDING)
    },
    failed: failure => leave(failureText(failure)),
  })

  const before = newest()
  before.catch(() => {})

  /** What has been bought without the member knowing it shows first. */
  async function hasPaidBefore(): Promise<boolean> {
    if (!(await purchases.findPaid(find))) return false
    if (show.value) done()
    show.value = false
    return true
  }
  void hasPaidBefore()

  async function payByCard() {
    const purchase = { before: await before.catch(newest) }
    current = purchases.keep(purchase)
    try {
      await card()
    } catch (failure) {
      const reason = failureText(failure)
      const found = reason ? undefined : await find(purchase).catch(() => Promise.reject({ msg: PENDING }))
      if (found?.state === 'paid') return finish()
      purchases.end(current)
      throw failure
    }
    finish()
  }

  async function payOutside() {
    const { orderno = '', ...payMsg } = (await wechat()) ?? {}
    if (!payMsg.package_str) return toast('支付失败')
    inWechat = { orderno, before: orderno ? undefined : await before.catch(newest) }
    current = purchases.keep(inWechat)
    const { outcome, isOver } = await payByWechat(
      payMsg,
      () => isMade(inWechat),
      () => purchases.giveUp(current),
    )
    if (outcome === 'paid') return poll.start(BUDGET)
    if (outcome === 'unknown') return leave(PENDING)
    if (isOver) purchases.end(current)
    toast(outcome === 'cancelled' ? '用户取消支付' : '支付失败')
  }

  const { busy, run: pay } = useBusy(async (channel: string) => {
    // It can still be tapped while the popup slides away.
    if (poll.polling.value || !show.value) return
    try {
      if ((await hasPaidBefore()) || !(await purchases.mayPayAgain())) return
      await (channel === WECHAT ? payOutside() : payByCard())
    } catch (failure) {
      tellFailure(failure, '支付失败')
    }
  })

  return { busy: computed(() => busy.value || poll.polling.value), pay }
}
