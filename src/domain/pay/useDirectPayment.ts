import { ref, type Ref } from 'vue'
import { tellFailure, toast } from '@/platform/feedback'
import { useBusy } from '@/runtime'
import type { PayMsg } from '@/types'
import { optional } from '@/utils/failures'
import type { Readable } from '@/utils/values'
import { WECHAT } from './channels'
import type { PaymentKind } from './memory'
import { payByWechat } from './payByWechat'
import { paymentsOf, RESULT_UNKNOWN, type PayEnd } from './payments'
import { byRecords, type Recorded } from './records'
import { lostBy } from './verdict'

interface DirectPayment {
  /** Whether the popup that pays is open. It closes when a payment has succeeded or may still succeed. */
  show: Ref<boolean>
  kind: PaymentKind
  /** The id of what is bought. Before a payment, the app only checks earlier payments for the same id. */
  thing: Readable
  /** Called before the card or points are charged. Rejects when the price has changed. */
  agree: () => Promise<void>
  /** Pays at once, from the card or with points. */
  card: () => Promise<unknown>
  /** Gets what WeChat needs. Without an `orderno`, `purchases` later shows whether the payment has succeeded. */
  wechat: () => Promise<(PayMsg & { orderno?: string }) | undefined>
  isPaid: (orderno: string) => Promise<boolean>
  /** Gives the order numbers of the member's purchases of the same thing; nothing if they couldn't be loaded. */
  purchases: () => Promise<Readable[] | undefined>
  success: string
  /** `done` shows what has been bought now, `showEarlier` what an earlier payment has bought. */
  done: () => void
  showEarlier: () => void
}

/** Pays a purchase without leaving the page, one at a time. */
export function useDirectPayment(purchase: DirectPayment) {
  const { show, kind, thing, agree, card, wechat, isPaid, success, done, showEarlier } = purchase
  const records = byRecords(purchase.purchases)
  const payments = paymentsOf({
    kind,
    thing,
    name: '上一笔购买',
    again: '再次购买将另行扣款',
    look: async ({ orderno, before }: Recorded & { orderno?: string }) =>
      orderno ? { state: (await isPaid(orderno)) ? 'paid' : 'unpaid' } : records.look({ before }),
  })

  const texts: { [End in PayEnd]?: string } = {
    paid: success,
    pending: '支付处理中，请稍后在购买记录查看',
    unknown: RESULT_UNKNOWN,
    cancelled: '用户取消支付',
    failed: '支付失败',
  }

  /** An earlier purchase may have succeeded without the member knowing: then it shows instead of the popup. */
  void payments.settle().then(({ earlier }) => {
    if (earlier && show.value) showEarlier()
    if (earlier) show.value = false
  })

  /**
   * True when the member can't close the popup: while the card is charged, and from WeChat's answer until the outcome
   * is known. If the member closes it before the app asks for money, the purchase is called off.
   */
  const isLocked = ref(false)
  const lock = () => void (isLocked.value = true)

  async function payByCard() {
    lock()
    await card()
  }

  /** The purchases before this one. They load while the member still chooses, so that paying needn't wait for them. */
  const known = records.find()
  known.catch(console.error)
  const before = () => optional(known.catch(records.find))

  async function byCard() {
    const [numbers] = await Promise.all([before(), agree()])
    return { payment: { before: numbers, doubtEnds: lostBy() }, send: payByCard }
  }

  async function byWechat() {
    const { orderno, ...payMsg } = (await wechat()) ?? {}
    if (!payMsg.package_str) throw { msg: '支付失败' }
    const payment = orderno ? { orderno } : { before: await before() }
    return { payment, send: () => payByWechat(payMsg, show).finally(lock) }
  }

  const { busy, run: pay } = useBusy(async (mayGoOn, channel: string) => {
    // The button can still be tapped while the popup slides away.
    if (!show.value) return
    const pass = () => mayGoOn() && show.value
    try {
      const isAtOnce = channel !== WECHAT
      const { end } = await payments.pay(isAtOnce ? byCard : byWechat, pass, undefined, isAtOnce)
      const mayPayAgain = end === 'cancelled' || end === 'failed' || end === 'declined'
      if (show.value || !mayPayAgain) toast(texts[end])
      if (end === 'paid') done()
      if (end === 'earlier') showEarlier()
      if (!mayPayAgain) show.value = false
    } catch (failure) {
      if (show.value) tellFailure(failure, '支付失败')
    } finally {
      isLocked.value = false
    }
  })

  return { busy, isLocked, pay }
}
