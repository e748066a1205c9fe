import { computed, type Ref } from 'vue'
import { usePoll } from '@/components/usePoll'
import { confirm, tellFailure, toast } from '@/platform/feedback'
import { payInWechat } from '@/platform/payment'
import { getStorage, removeStorage, setStorage } from '@/platform/storage'
import { useRootStore } from '@/store'
import type { MemberInfo, PayMsg } from '@/types'
import { useBusy } from '@/utils/busy'
import { failureText, unlessLost } from '@/utils/failures'
import { WECHAT } from './channels'

interface DirectPayment {
  /** Whether the popup that pays is open. It closes with every payment that is made or may still come. */
  show: Ref<boolean>
  /** What is bought. */
  thing: string
  /** Pays at once, from the card or with points. */
  card: () => Promise<unknown>
  /** Gets what WeChat needs for the payment. Not every back end names its order; then the records tell of it. */
  wechat: () => Promise<(PayMsg & { orderno?: string }) | undefined>
  isPaid: (orderno: string) => Promise<boolean>
  /** The number of the newest purchase in the records. */
  newest: () => Promise<string | undefined>
  done: () => void
}

const KEY = 'openPurchase'

/** A payment that nobody knows the outcome of. It outlives its page, which phones drop in the background. */
interface OpenPurchase {
  member: MemberInfo['id']
  thing: string
  /** Its order in WeChat, empty when that has no name; absent when the card pays. */
  orderno?: string
  /** The newest purchase before one without an order's name. */
  before?: string
}

const BUDGET = 4
const PENDING = '支付处理中，请稍后在购买记录查看'
const STILL_OPEN = '上一笔购买仍在处理中，再次购买将另行扣款，是否继续？'

/** Pays a purchase without leaving the page, one at a time. */
export function useDirectPayment({ show, thing, card, wechat, isPaid, newest, done }: DirectPayment) {
  function finish() {
    removeStorage(KEY)
    show.value = false
    done()
  }

  /** Whoever has paid isn't asked to pay again. */
  function leave(reason: string) {
    show.value = false
    toast(reason)
  }

  const isMade = ({ orderno, before }: Partial<OpenPurchase>) =>
    orderno ? isPaid(orderno) : newest().then(last => last !== before)
  let inWechat: Partial<OpenPurchase>

  const poll = usePoll({
    // No answer says nothing about the payment.
    ask: () => unlessLost(isMade(inWechat)),
    take(paid, last) {
      if (paid) return finish()
      if (!last) return true
      leave(PENDING)
    },
    failed: failure => leave(failureText(failure)),
  })

  const member = useRootStore().vuex_user.id
  const before = newest()
  before.catch(() => {})

  function openPurchase() {
    const open = getStorage<OpenPurchase>(KEY)
    return open?.member === member && open?.thing === thing ? open : undefined
  }

  const keepOpen = (open: Partial<OpenPurchase>) => setStorage(KEY, { member, thing, ...open })

  /** An answer that got lost may have been a good one: then the records have a new purchase. */
  async function hasPaid(open: Partial<OpenPurchase>) {
    const paid = await isMade(open).catch(() => {
      throw { msg: PENDING }
    })
    // What WeChat has taken may take a while to arrive.
    if (paid || open.orderno === undefined) removeStorage(KEY)
    return paid
  }

  const last = openPurchase()
  if (last) hasPaid(last).then(paid => paid && leave('上一笔购买已支付成功'), console.error)

  async function payByCard() {
    const open = { before: await before.catch(newest) }
    keepOpen(open)
    try {
      await card()
    } catch (failure) {
      if (failureText(failure)) removeStorage(KEY)
      else if (await hasPaid(open)) return finish()
      throw failure
    }
    finish()
  }

  async function payByWechat() {
    const { orderno = '', ...payMsg } = (await wechat()) ?? {}
    inWechat = { orderno, before: orderno ? undefined : await before.catch(newest) }
    keepOpen(inWechat)
    const outcome = payMsg.package_str ? await payInWechat(payMsg) : 'failed'
    if (outcome !== 'paid') {
      removeStorage(KEY)
      return toast(outcome === 'cancelled' ? '用户取消支付' : '支付失败')
    }
    poll.start(BUDGET)
  }

  const { busy, run: pay } = useBusy(async (channel: string) => {
    // It can still be tapped while the popup slides away.
    if (poll.polling.value || !show.value) return
    try {
      const open = openPurchase()
      if (open && (await hasPaid(open))) return finish()
      if (open?.orderno !== undefined && !(await confirm({ title: '提示', text: STILL_OPEN }))) return
      await (channel === WECHAT ? payByWechat() : payByCard())
    } catch (failure) {
      tellFailure(failure, '支付失败')
    }
  })

  return { busy: computed(() => busy.value || poll.polling.value), pay }
}
