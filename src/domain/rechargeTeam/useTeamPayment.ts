import { ref } from 'vue'
import { createUserBalanceOrder, getTeamUser, removeOrderPay } from '@/api/appApi'
import { canPayInWechat, payByWechat, paymentsOf, RESULT_UNKNOWN } from '@/domain/pay'
import { tellFailure, toast } from '@/platform/feedback'
import { useBusy, useIsHere } from '@/runtime'
import type { BalanceOrder, PayMsg } from '@/types'
import { failureText, isGone } from '@/utils/failures'
import { delay } from '@/utils/time'
import { num, type Readable } from '@/utils/values'

/** The `type` of an order: to open a team, to join one, or to complete the payment for a place in a team. */
export const [OPEN, JOIN, GO_ON] = [1, 2, 3]

const payMsgOf = ({ appId, timestamp, noncestr, prepayid, signType, sign }: BalanceOrder): PayMsg => ({
  appId,
  timeStamp: timestamp,
  nonceStr: noncestr,
  package_str: `prepay_id=${prepayid}`,
  signType,
  paySign: sign,
})

/** The `userstatus` of a member in a team: whether they can join it, and what they still have to pay. */
export const [JOINABLE, OWES_FIRST, OWES_REST, DONE] = [1, 2, 3, 4]

/**
 * A payment for a place in a team. `owed`: the member's `userstatus` while the order is unpaid. A higher `userstatus`
 * proves that the payment has succeeded. `owed` is never `JOINABLE`, since the order alone already raises this status.
 */
interface PlacePayment {
  teamid?: Readable
  /**
   * The offer for which the payment opens a new team; undefined if the team already exists. `isSame` compares the
   * offers, since a second attempt to pay doesn't know the `teamid` of the new team.
   */
  opens?: string
  owed: number
  orderno?: string
}

const places = paymentsOf({
  kind: 'teamPlace',
  name: '上一笔充值',
  again: '再次充值将另行扣款',
  async look({ teamid, owed }: PlacePayment) {
    const { userstatus } = await getTeamUser({ teamid }).catch(failure => {
      if (!isGone(failureText(failure))) throw failure
      return { userstatus: undefined }
    })
    const standing = num(userstatus)
    return { state: standing > owed ? 'paid' : standing === owed ? 'unpaid' : 'closed' }
  },
  takeBack: ({ orderno }) => removeOrderPay({ orderno }),
  waitsFor: 'nothing',
  isSame(one, other) {
    const isSameTeam = !!one.teamid && num(one.teamid) === num(other.teamid)
    return one.owed === other.owed && (isSameTeam || (!!one.opens && one.opens === other.opens))
  },
})

export interface PlaceOrder {
  type: number
  teamid?: Readable
  groupid?: Readable
  ruleid?: Readable
  money?: Readable
}

interface TeamPayment {
  success?: string
  paid: (teamid?: Readable) => unknown
  /** Called when the payment hasn't succeeded, as far as is known. Load the team again then: it may be full by now. */
  failed?: () => unknown
}

/** Pays for a place in a team, unless an earlier payment for it has succeeded. Makes one payment at a time. */
export function useTeamPayment({ success = '充值成功', paid, failed }: TeamPayment) {
  const isHere = useIsHere()
  const errorMsg = ref('')

  const { busy, run: pay } = useBusy(async (pass, order: PlaceOrder, owed: number = OWES_FIRST) => {
    if (!canPayInWechat()) return
    errorMsg.value = ''
    let { teamid } = order
    const opens = order.ruleid ? `rule ${order.ruleid}` : `group ${order.groupid}`
    const place = { teamid, owed, opens: teamid ? undefined : opens }
    try {
      const { end, earlier } = await places.pay(
        async () => {
          const { data = {}, ...answer } = await createUserBalanceOrder(order)
          teamid = answer.teamid || teamid
          return { payment: { ...place, teamid, orderno: data.orderno }, send: () => payByWechat(payMsgOf(data)) }
        },
        pass,
        place,
      )
      if (end === 'declined') return
      if (end === 'earlier') return isHere() && (await paid(earlier ? earlier.payment.teamid : teamid))
      if (end === 'paid') {
        toast(success, { icon: 'success' })
        await delay(500)
        return isHere() && (await paid(teamid))
      }
      if (isHere()) toast(end === 'unknown' ? RESULT_UNKNOWN : '支付失败')
    } catch (failure) {
      errorMsg.value = failureText(failure)
      tellFailure(failure)
    }
    await failed?.()
  })

  return { busy, errorMsg, pay }
}
