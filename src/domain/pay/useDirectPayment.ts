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
  /** Whether the popup that pays is open. It closes with every payment that is made or may still come. */
  show: Ref<boolean>
  kind: PaymentKind
  /** What is bought. Something else is no second payment. */
  thing: Readable
  /** Before something is paid at once: rejects when it costs something else by now. */
  agree: () => Promise<void>
  /** Pays at once, from the card or with points. */
  card: () => Promise<unknown>
  /** Gets what WeChat needs for the payment. Not every back end names its order; then the records tell of it. */
  wechat: () => Promise<(PayMsg & { orderno?: string }) | undefined>
  isPaid: (orderno: string) => Promise<boolean>
  /** The numbers under which the records have it. */
  purchases: () => Promise<Readable[] | undefined>
  success: string
  /** Shows what has been bought now, and what an earlier payment has bought. */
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

  /** What has been bought without the member knowing it shows first. */
  void payments.settle().then(({ earlier }) => {
    if (earlier && show.value) showEarlier()
    if (earlier) show.value = false
  })

  /** Whether money may have been taken. Until then, whoever closes the popup doesn't buy. */
  const isLocked = ref(false)
  const lock = () => void (isLocked.value = true)

  async function payByCard() {
    lock()
    await card()
  }

  /** Asked for while the member still chooses, so that nobody waits for it when they pay. */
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
    // It can still be tapped while the popup slides away.
    if (!show.value) return
    const pass = () => mayGoOn() && show.value
    try {
      const isAtOnce = channel !== WECHAT
      const { end } = await payments.pay(isAtOnce ? byCard : byWechat, pass, undefined, isAtOnce)
      const mayPay = end === 'cancelled' || end === 'failed' || end === 'declined'
      if (show.value || !mayPay) toast(texts[end])
      if (end === 'paid') done()
      if (end === 'earlier') showEarlier()
      if (!mayPay) show.value = false
    } catch (failure) {
      if (show.value) tellFailure(failure, '支付失败')
    } finally {
      isLocked.value = false
    }
  })

  return { busy, isLocked, pay }
}
