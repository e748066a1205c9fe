import { computed, ref } from 'vue'
import { cancleNoPayOrder, createAddUserBalanceOrder, getOrderIsPay, rechargePay } from '@/api/appApi'
import { usePoll } from '@/components/usePoll'
import { confirm, tellFailure, toast } from '@/platform/feedback'
import { payInWechat } from '@/platform/payment'
import { useIsHere } from '@/runtime'
import { useBusy } from '@/utils/busy'
import { failureText, unlessLost } from '@/utils/failures'

const PAID = '9000'
const BUDGET = 4
const PENDING = '支付处理中，请稍后在余额明细查看'

interface RechargePayment {
  /** What the order says, and what its payment does. */
  order: () => object
  payment: () => object
  /** The order has been refused. */
  refused?: (failure: unknown) => void
  /** The payment has come to an end; a good one, or one that may still become good. */
  done: (isPaid: boolean) => void
}

/** Orders a recharge and pays it, one at a time. */
export function useRechargePayment({ order, payment, refused = tellFailure, done }: RechargePayment) {
  const orderno = ref('')
  /** The last payment may still become good. */
  let isPending = false
  const isHere = useIsHere()

  const isPaid = async () => String((await getOrderIsPay({ orderno: orderno.value })).code) === PAID

  function finish() {
    isPending = false
    toast('支付成功', { icon: 'success' })
    done(true)
  }

  function wait() {
    isPending = true
    toast(PENDING)
    done(false)
  }

  const poll = usePoll({
    // No answer says nothing about the payment.
    ask: () => unlessLost(isPaid()),
    take(paid, last) {
      if (paid) return finish()
      if (!last) return true
      wait()
    },
    failed(failure) {
      isPending = true
      tellFailure(failure)
      done(false)
    },
  })

  /** An answer may have got lost on the way back, so that only what is unpaid for sure is cancelled. */
  async function giveUp(reason: string) {
    const paid = await isPaid().catch(() => undefined)
    if (paid) return finish()
    if (paid === undefined) return wait()
    await cancleNoPayOrder({ orderno: orderno.value }).catch(console.error)
    toast(reason)
  }

  async function pay(parameters: object) {
    try {
      const { data } = await rechargePay({ orderno: orderno.value, ...parameters })
      // Whoever has left the page meanwhile isn't asked for money.
      const outcome = !data ? 'paid' : isHere() ? await payInWechat(data) : 'cancelled'
      if (outcome === 'paid') poll.start(BUDGET)
      else await giveUp(outcome === 'cancelled' ? '支付已取消' : '支付失败')
    } catch (failure) {
      await giveUp(failureText(failure, '支付失败'))
    }
  }

  /** Nobody pays a second time for want of an answer. */
  async function mayOrder() {
    if (!isPending) return true
    if (await isPaid().catch(() => false)) return void finish()
    return confirm({ title: '提示', text: '上一笔充值仍在处理中，再次充值将另行扣款，是否继续？' })
  }

  const { busy, run: recharge } = useBusy(async () => {
    if (poll.polling.value || !(await mayOrder())) return
    const parameters = payment()
    try {
      const { data } = await createAddUserBalanceOrder(order())
      if (!data) throw new Error('An order without a number')
      orderno.value = data
    } catch (failure) {
      return refused(failure)
    }
    isPending = false
    await pay(parameters)
  })

  return { busy: computed(() => busy.value || poll.polling.value), recharge }
}
