import { ref, type Ref } from 'vue'
import {
  cancleNoPayOrder,
  createAddUserBalanceOrder,
  getOrderIsPay,
  rechargePay,
  type RechargeOrderForm,
  type RechargePaymentForm,
} from '@/api/appApi'
import { canPayInWechat, payByWechat, paymentsOf, RESULT_UNKNOWN } from '@/domain/pay'
import { tellFailure, toast } from '@/platform/feedback'
import { onLoad, type Pass, useBusy, useIsHere } from '@/runtime'
import { isRefusal } from '@/utils/failures'

const PAID = '9000'
const texts = {
  paid: '支付成功',
  pending: '支付处理中，请稍后在余额明细查看',
  unknown: RESULT_UNKNOWN,
  cancelled: '支付已取消',
  failed: '支付失败',
}

/** The back end only tells whether a recharge is paid by now, and not whether it has failed. */
const recharges = paymentsOf({
  kind: 'recharge',
  name: '上一笔充值',
  again: '再次充值将另行扣款',
  look: async ({ orderno }: { orderno: string }) => {
    const isPaid = String((await getOrderIsPay({ orderno })).code) === PAID
    return { state: isPaid ? 'paid' : 'unpaid' }
  },
  takeBack: ({ orderno }) => cancleNoPayOrder({ orderno }),
})

type PaymentForm = Omit<RechargePaymentForm, 'orderno'>

interface RechargePayment {
  /** Whether the recharge popup is open. If it closes before WeChat asks for the money, the recharge is cancelled. */
  show?: Ref<boolean>
  /** The data of the request that creates the order. */
  order: () => RechargeOrderForm
  /** The data of the request that pays for the order. */
  payment: () => PaymentForm
  /** The order or its payment has been refused. */
  refused?: (failure: unknown) => void
  /** The payment has succeeded; or, if `isPaid` is false, it may still succeed. */
  done: (isPaid: boolean) => void
}

/** Orders a recharge and pays it, one at a time. */
export function useRechargePayment({ show, order, payment, refused = tellFailure, done }: RechargePayment): {
  busy: Ref<boolean>
  /** Whether the popup must stay open: during the pay request, and from WeChat's answer until the result is known. */
  isLocked: Ref<boolean>
  recharge: () => Promise<void>
} {
  onLoad(async () => {
    if ((await recharges.settle()).earlier) done(true)
  })

  const isHere = useIsHere()
  const isLocked = ref(false)

  async function begin(wanted: RechargeOrderForm, parameters: PaymentForm, pass: Pass) {
    const { data: orderno } = await createAddUserBalanceOrder(wanted)
    if (!orderno) throw new Error('An order without a number')
    async function send() {
      isLocked.value = true
      const answer = await rechargePay({ orderno, ...parameters })
        .catch(failure => (isRefusal(failure) ? Promise.reject(failure) : undefined))
        .finally(() => (isLocked.value = false))
      // Without an answer, WeChat can't be opened. The payment counts as failed, and its order is cancelled.
      if (!answer) return 'failed'
      if (!answer.data) return 'paid'
      // If the member has left the page meanwhile, WeChat doesn't ask them for money.
      return pass() ? payByWechat(answer.data, show).finally(() => (isLocked.value = true)) : 'cancelled'
    }
    return { payment: { orderno }, send }
  }

  const { busy, run: recharge } = useBusy(async mayGoOn => {
    if (!canPayInWechat()) return
    const pass = () => mayGoOn() && show?.value !== false
    const [wanted, parameters] = [order(), payment()]
    try {
      const { end } = await recharges.pay(() => begin(wanted, parameters, pass), pass)
      if (end === 'declined') return
      const mayPayAgain = end === 'cancelled' || end === 'failed'
      const isGivenUp = mayPayAgain && (show?.value === false || !isHere())
      if (end !== 'earlier' && !isGivenUp) toast(texts[end], end === 'paid' ? { icon: 'success' } : {})
      if (!mayPayAgain) done(end === 'paid' || end === 'earlier')
    } catch (failure) {
      refused(failure)
    } finally {
      isLocked.value = false
    }
  })
  return { busy, isLocked, recharge }
}
