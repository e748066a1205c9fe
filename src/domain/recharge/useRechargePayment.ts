import { computed } from 'vue'
import { cancleNoPayOrder, createAddUserBalanceOrder, getOrderIsPay, rechargePay } from '@/api/appApi'
import { usePoll } from '@/components/usePoll'
import { canPayInWechat } from '@/domain/pay'
import { confirm, tellFailure, toast } from '@/platform/feedback'
import { payInWechat } from '@/platform/payment'
import { getStorage, removeStorage, setStorage } from '@/platform/storage'
import { onLoad, useIsHere } from '@/runtime'
import { useRootStore } from '@/store'
import type { MemberInfo } from '@/types'
import { useBusy } from '@/utils/busy'
import { failureText, unlessLost } from '@/utils/failures'

const PAID = '9000'
const BUDGET = 4
const PENDING = '支付处理中，请稍后在余额明细查看'

const KEY = 'openRecharge'

interface OpenRecharge {
  member: MemberInfo['id']
  orderno: string
}

const memberId = () => useRootStore().vuex_user.id

/** The member's last recharge, for as long as nobody knows what has come of it. It outlives its page. */
function openRecharge(): string | undefined {
  const { member, orderno } = getStorage<OpenRecharge>(KEY) ?? {}
  return member === memberId() ? orderno : undefined
}

function settle(orderno: string) {
  if (openRecharge() === orderno) removeStorage(KEY)
}

const isPaid = async (orderno: string) => String((await getOrderIsPay({ orderno })).code) === PAID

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
  const isHere = useIsHere()

  function finish() {
    settle(orderno)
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

  /** An answer may have got lost on the way back, so that only what is unpaid for sure is cancelled. */
  async function giveUp(reason: string) {
    const paid = await isPaid(orderno).catch(() => undefined)
    if (paid) return finish()
    if (paid === undefined) return wait()
    settle(orderno)
    await cancleNoPayOrder({ orderno }).catch(console.error)
    toast(reason)
  }

  async function pay(parameters: object) {
    try {
      const { data } = await rechargePay({ orderno, ...parameters })
      // Whoever has left the page meanwhile isn't asked for money.
      const outcome = !data ? 'paid' : isHere() ? await payInWechat(data) : 'cancelled'
      if (outcome === 'paid') poll.start(BUDGET)
      else await giveUp(outcome === 'cancelled' ? '支付已取消' : '支付失败')
    } catch (failure) {
      await giveUp(failureText(failure, '支付失败'))
    }
  }

  /** Whether the recharge before this one has been paid after all. */
  async function lastIsPaid() {
    const last = openRecharge()
    if (!last || !(await isPaid(last).catch(() => false))) return false
    settle(last)
    toast('上一笔充值已支付成功', { icon: 'success' })
    return true
  }
  onLoad(lastIsPaid)

  /** Nobody pays a second time for want of an answer. */
  async function mayOrder() {
    if (await lastIsPaid()) return void done(true)
    return !openRecharge() || confirm({ title: '提示', text: '上一笔充值仍在处理中，再次充值将另行扣款，是否继续？' })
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
    setStorage(KEY, { member: memberId(), orderno })
    await pay(parameters)
  })

  return { busy: computed(() => busy.value || poll.polling.value), recharge }
}
