import { computed, ref } from 'vue'
import { usePoll } from '@/components/usePoll'
import { tellFailure, toast } from '@/platform/feedback'
import { payInWechat } from '@/platform/payment'
import type { PayMsg } from '@/types'
import { useBusy } from '@/utils/busy'
import { failureText } from '@/utils/failures'

/** The channels that need no other app: the member's card, and WeChat's own payment. */
export const [CARD, WECHAT] = ['会员卡', '微信支付']

interface DirectPayment {
  /** Pays at once, from the card or with points. */
  card: () => Promise<unknown>
  /** Gets what WeChat needs for the payment, and the number of its order. */
  wechat: () => Promise<(PayMsg & { orderno?: string }) | undefined>
  isPaid: (orderno: string) => Promise<boolean>
  /** The newest purchase that is known: a lost answer may have been a good one. */
  newest: () => Promise<string | undefined>
  done: () => void
  /** Where the member finds a payment that is still on its way. */
  records: string
}

const BUDGET = 4

/** Pays a purchase without leaving the page, one at a time. */
export function useDirectPayment({ card, wechat, isPaid, newest, done, records }: DirectPayment) {
  const orderno = ref('')

  const poll = usePoll({
    ask: () => isPaid(orderno.value),
    take(paid, last) {
      if (paid) return done()
      if (!last) return true
      toast(`支付处理中，请稍后在${records}查看`)
    },
    failed: tellFailure,
  })

  async function payByCard() {
    const known = await newest()
    try {
      await card()
    } catch (failure) {
      const isLost = !failureText(failure)
      if (!isLost || (await newest().catch(() => known)) === known) throw failure
    }
    done()
  }

  async function payByWechat() {
    const { orderno: number = '', ...payMsg } = (await wechat()) ?? {}
    const outcome = await payInWechat(payMsg)
    if (outcome === 'cancelled') return toast('用户取消支付')
    if (outcome === 'failed') return toast('支付失败')
    orderno.value = number
    poll.start(BUDGET)
  }

  const { busy, run: pay } = useBusy(async (channel: string) => {
    if (poll.polling.value) return
    await (channel === WECHAT ? payByWechat() : payByCard()).catch(failure => tellFailure(failure, '支付失败'))
  })

  return { busy: computed(() => busy.value || poll.polling.value), pay }
}
