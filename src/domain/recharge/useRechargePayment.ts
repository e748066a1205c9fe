import { ref, type Ref } from 'vue'
import { cancleNoPayOrder, createAddUserBalanceOrder, getOrderIsPay, rechargePay } from '@/api/appApi'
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

/** The back end tells no more of a recharge than whether it is paid by now. */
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

interface RechargePayment {
  /** Whether the popup that recharges is open. Whoever closes it before money is asked for doesn't recharge. */
  show?: Ref<boolean>
  /** What the order says, and what its payment does. */
  order: () => object
  payment: () => object
  /** The order or its payment has been refused. */
  refused?: (failure: unknown) => void
  /** The payment has come to an end; a good one, or one that may still become good. */
  done: (isPaid: boolean) => void
}

/** Orders a recharge and pays it, one at a time. */
export function useRechargePayment({ show, order, payment, refused = tellFailure, done }: RechargePayment): {
  busy: Ref<boolean>
  /** Whether money is being asked for, or may have been taken. */
  isLocked: Ref<boolean>
  recharge: () => Promise<void>
} {
  onLoad(async () => {
    if ((await recharges.settle()).earlier) done(true)
  })

  const isHere = useIsHere()
  const isLocked = ref(false)

  async function begin(wanted: object, parameters: object, pass: Pass) {
    const { data: orderno } = await createAddUserBalanceOrder(wanted)
    if (!orderno) throw new Error('An order without a number')
    async function send() {
      isLocked.value = true
      const answer = await rechargePay({ orderno, ...parameters })
        .catch(failure => (isRefusal(failure) ? Promise.reject(failure) : undefined))
        .finally(() => (isLocked.value = false))
      // Without it WeChat can't be paid, and the order is taken back.
      if (!answer) return 'failed'
      if (!answer.data) return 'paid'
      // Whoever has left the page meanwhile isn't asked for money.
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
      const mayPay = end === 'cancelled' || end === 'failed'
      const isGivenUp = mayPay && (show?.value === false || !isHere())
      if (end !== 'earlier' && !isGivenUp) toast(texts[end], end === 'paid' ? { icon: 'success' } : {})
      if (!mayPay) done(end === 'paid' || end === 'earlier')
    } catch (failure) {
      refused(failure)
    } finally {
      isLocked.value = false
    }
  })
  return { busy, isLocked, recharge }
}
