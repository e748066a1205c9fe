import { computed, ref, type Ref } from 'vue'
import { usePoll } from '@/components/usePoll'
import { tellFailure, toast } from '@/platform/feedback'
import { payInWechat } from '@/platform/payment'
import type { PayMsg } from '@/types'
import { useBusy } from '@/utils/busy'
import { failureText, unlessLost } from '@/utils/failures'
import { WECHAT } from './channels'

interface DirectPayment {
  /** Whether the popup that pays is open. It closes with every payment that is made or may still come. */
  show: Ref<boolean>
  /** Pays at once, from the card or with points. */
  card: () => Promise<unknown>
  /** Gets what WeChat needs for the payment, and the number of its order. */
  wechat: () => Promise<(PayMsg & { orderno?: string }) | undefined>
  isPaid: (orderno: string) => Promise<boolean>
  /** The number of the newest purchase in the records. */
  newest: () => Promise<string | undefined>
  done: () => void
}

const BUDGET = 4
const PENDING = '支付处理中，请稍后在购买记录查看'

/** Pays a purchase without leaving the page, one at a time. */
export function useDirectPayment({ show, card, wechat, isPaid, newest, done }: DirectPayment) {
  const orderno = ref('')

  function finish() {
    show.value = false
    done()
  }

  /** Whoever has paid isn't asked to pay again. */
  function leave(reason: string) {
    show.value = false
    toast(reason)
  }

  const poll = usePoll({
    // No answer says nothing about the payment.
    ask: () => unlessLost(isPaid(orderno.value)),
    take(paid, last) {
      if (paid) return finish()
      if (!last) return true
      leave(PENDING)
    },
    failed: failure => leave(failureText(failure)),
  })

  const before = newest()
  before.catch(() => {})
  let isLost = false

  /** An answer that got lost may have been a good one: then the records have a new purchase. */
  async function hasPaid() {
    try {
      return (await newest()) !== (await before)
    } catch {
      throw { msg: PENDING }
    }
  }

  async function payByCard() {
    try {
      await card()
    } catch (failure) {
      isLost = !failureText(failure)
      if (!isLost || !(await hasPaid())) throw failure
    }
    finish()
  }

  async function payByWechat() {
    const { orderno: number, ...payMsg } = (await wechat()) ?? {}
    const outcome = number ? await payInWechat(payMsg) : 'failed'
    if (outcome === 'cancelled') return toast('用户取消支付')
    if (outcome === 'failed') return toast('支付失败')
    orderno.value = number!
    poll.start(BUDGET)
  }

  const { busy, run: pay } = useBusy(async (channel: string) => {
    // It can still be tapped while the popup slides away.
    if (poll.polling.value || !show.value) return
    try {
      if (isLost && (await hasPaid())) finish()
      else await (channel === WECHAT ? payByWechat() : payByCard())
    } catch (failure) {
      tellFailure(failure, '支付失败')
    }
  })

  return { busy: computed(() => busy.value || poll.polling.value), pay }
}
