import { ref } from 'vue'
import { createUserBalanceOrder, getTeamUser, removeOrderPay } from '@/api/appApi'
import { canPayInWechat, openPayments, payByWechat, RESULT_UNKNOWN, type PayState } from '@/domain/pay'
import { succeeds, tellFailure, toast } from '@/platform/feedback'
import { useIsHere } from '@/runtime'
import type { BalanceOrder, PayMsg } from '@/types'
import { useBusy } from '@/utils/busy'
import { failureText } from '@/utils/failures'
import { delay } from '@/utils/time'
import { num, type Readable } from '@/utils/values'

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

/** What the member's place in a team says of them. */
export const [JOINABLE, OWES_FIRST, OWES_REST, DONE] = [1, 2, 3, 4]

/** The payment for a place, with what was owed before: only the place tells whether it counts. */
interface PlacePayment {
  teamid?: Readable
  owed: number
}
const places = openPayments<PlacePayment>('teamPlace', '充值')

async function find({ teamid, owed }: PlacePayment): Promise<{ state: PayState }> {
  const standing = num((await getTeamUser({ teamid })).userstatus)
  return { state: standing > owed ? 'paid' : standing === owed ? 'paying' : 'unpaid' }
}

const PAUSES = [0, 2000, 5000, 10_000]

/** WeChat's word comes before the team's: whoever has read that they have paid isn't told once more next time. */
async function awaitPlace(place: PlacePayment, id: number) {
  for (const pause of PAUSES) {
    await delay(pause)
    // Whoever has logged in meanwhile has a place of their own.
    if (!places.all().some(open => open.id === id)) return
    if ((await find(place)).state === 'paid') return places.end(id)
  }
}

export interface PlaceOrder {
  type?: number
  teamid?: Readable
  groupid?: Readable
  ruleid?: Readable
  money?: Readable
}

interface TeamPayment {
  success?: string
  paid: (teamid?: Readable) => unknown
  /** Nothing has been paid, and there is no order; the team may have filled up or ended meanwhile. */
  failed?: () => unknown
}

/** Pays for a place in a team, one payment at a time and only once nobody can have paid for it before. */
export function useTeamPayment({ success = '充值成功', paid, failed }: TeamPayment) {
  const isHere = useIsHere()
  const errorMsg = ref('')

  const { busy, run: pay } = useBusy(async (order: PlaceOrder, owed: number = OWES_FIRST) => {
    if (!canPayInWechat()) return
    errorMsg.value = ''
    const found = await places.findPaid(find)
    if (found) return paid(found.payment.teamid)
    if (!(await places.mayPayAgain())) return
    const answer = await createUserBalanceOrder(order).catch((failure: unknown) => {
      errorMsg.value = failureText(failure)
      tellFailure(failure)
    })
    if (!answer) return failed?.()
    const { data = {}, teamid = order.teamid } = answer
    const place = { teamid, owed }
    const current = places.keep(place)
    const isPaid = async () => (await find(place)).state === 'paid'
    // Whoever has left the page meanwhile isn't asked for money.
    const { outcome, isOver } = isHere()
      ? await payByWechat(payMsgOf(data), isPaid, () => places.giveUp(current))
      : { outcome: 'cancelled', isOver: true }
    if (outcome === 'paid') {
      toast(success, { icon: 'success' })
      void awaitPlace(place, current).catch(console.error)
      await delay(500)
      if (isHere()) await paid(teamid)
      return
    }
    if (isHere()) toast(outcome === 'unknown' ? RESULT_UNKNOWN : '支付失败')
    if (isOver) {
      places.end(current)
      await succeeds(() => removeOrderPay({ orderno: data.orderno }))
    }
    await failed?.()
  })

  return { busy, errorMsg, pay }
}
