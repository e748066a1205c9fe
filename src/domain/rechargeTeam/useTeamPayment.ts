import { ref } from 'vue'
import { createUserBalanceOrder, removeOrderPay } from '@/api/appApi'
import { canPayInWechat } from '@/domain/pay'
import { succeeds, tellFailure, toast } from '@/platform/feedback'
import { payInWechat } from '@/platform/payment'
import { useIsHere } from '@/runtime'
import type { BalanceOrder, Numeric, PayMsg } from '@/types'
import { useBusy } from '@/utils/busy'
import { failureText } from '@/utils/failures'
import { delay } from '@/utils/time'

/** What an order is for. */
export const [OPEN, JOIN, GO_ON] = [1, 2, 3]

const payMsgOf = ({ appId, timestamp, noncestr, prepayid, signType, sign }: BalanceOrder): PayMsg => ({
  appId,
  timeStamp: timestamp,
  nonceStr: noncestr,
  package_str: `prepay_id=${prepayid}`,
  signType,
  paySign: sign,
})

interface TeamPayment {
  success?: string
  paid: (teamid?: Numeric) => unknown
  /** Nothing has been paid, and there is no order; the team may have filled up or ended meanwhile. */
  failed?: () => unknown
}

/** Pays for a place in a team, one payment at a time and until its outcome is known. */
export function useTeamPayment({ success = '充值成功', paid, failed }: TeamPayment) {
  const isHere = useIsHere()
  const errorMsg = ref('')

  const { busy, run: pay } = useBusy(async (order: object) => {
    if (!canPayInWechat()) return
    errorMsg.value = ''
    const answer = await createUserBalanceOrder(order).catch((failure: unknown) => {
      errorMsg.value = failureText(failure)
      tellFailure(failure)
    })
    if (!answer) return failed?.()
    const { data = {}, teamid } = answer
    // Whoever has left the page meanwhile isn't asked for money.
    const outcome = isHere() ? await payInWechat(payMsgOf(data)).catch(() => 'failed') : 'cancelled'
    if (outcome === 'paid') {
      toast(success, { icon: 'success' })
      await delay(500)
      if (isHere()) await paid(teamid)
    } else {
      if (isHere()) toast('支付失败')
      await succeeds(() => removeOrderPay({ orderno: data.orderno }))
      await failed?.()
    }
  })

  return { busy, errorMsg, pay }
}
