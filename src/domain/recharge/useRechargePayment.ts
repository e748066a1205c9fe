import { computed } from 'vue'
import { cancleNoPayOrder, createAddUserBalanceOrder, getOrderIsPay, rechargePay } from '@/api/appApi'
import { usePoll } from '@/components/usePoll'
import { canPayInWechat, openPayments, payByWechat, type PayState } from '@/domain/pay'
import { tellFailure, toast } from '@/platform/feedback'
import { onLoad, useIsHere } from '@/runtime'
import { useBusy } from '@/utils/busy'
import { failureText, unlessLost } from '@/utils/failures'

const PAID = '9000'
const BUDGET = 4
const PENDING = '支付处理中，请稍后在余额明细查看'

/** The member's recharges of which nobody knows yet whether they count. */
const recharges = openPayments<{ orderno: string }>('recharge', '充值')

const isPaid = async (orderno: string) => String((await getOrderIsPay({ orderno })).code) === PAID

/** The back end tells no more of a recharge than whether it is paid by now. */
const find = async ({ orderno }: { orderno: string }): Promise<{ state: PayState }> => ({
  state: (await isPaid(orderno)) ? 'paid' : 'paying',
})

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
  let orderno = ''
  let current = 0
  const isHere = useIsHere()

  function finish() {
    recharges.end(current)
    toast('支付成功', { icon: 'success' })
    done(true)
  }

  function wait() {
    toast(PENDING)
    done(false)
  }

  const poll = usePoll({
    // No answer says nothing about the payment.
    ask: () => unlessLost(isPaid(orderno)),
    take(paid, last) {
      if (paid) return finish()
      if (!last) return true
      wait()
    },
    failed(failure) {
      tellFailure(failure)
      done(false)
    },
  })

  /** Only what can't be paid any more is cancelled. */
  async function giveUp(reason: string) {
    recharges.end(current)
    await cancleNoPayOrder({ orderno }).catch(console.error)
    toast(reason)
  }

  async function pay(parameters: object) {
    const answer = await rechargePay({ orderno, ...parameters }).catch(async failure => {
      // An answer may have got lost on the way back.
      const paid = await isPaid(orderno).catch(() => undefined)
      if (paid) finish()
      else if (paid === undefined) wait()
      else await giveUp(failureText(failure, '支付失败'))
    })
    if (!answer) return
    if (!answer.data) return poll.start(BUDGET)
    // Whoever has left the page meanwhile isn't asked for money.
    if (!isHere()) return giveUp('支付已取消')
    const { outcome, isOver } = await payByWechat(
      answer.data,
      () => isPaid(orderno),
      () => recharges.giveUp(current),
    )
    const reason = outcome === 'cancelled' ? '支付已取消' : '支付失败'
    if (outcome === 'paid') poll.start(BUDGET)
    else if (outcome === 'unknown') wait()
    else if (isOver) await giveUp(reason)
    else toast(reason)
  }

  onLoad(() => recharges.findPaid(find))

  /** Nobody pays a second time for want of an answer. */
  async function mayOrder() {
    if (await recharges.findPaid(find)) return void done(true)
    return recharges.mayPayAgain()
  }

  const { busy, run: recharge } = useBusy(async () => {
    if (poll.polling.value || !canPayInWechat() || !(await mayOrder())) return
    const parameters = payment()
    try {
      const { data } = await createAddUserBalanceOrder(order())
      if (!data) throw new Error('An order without a number')
      orderno = data
    } catch (failure) {
      return refused(failure)
    }
    current = recharges.keep({ orderno })
    await pay(parameters)
  })

  return { busy: computed(() => busy.value || poll.polling.value), recharge }
}
