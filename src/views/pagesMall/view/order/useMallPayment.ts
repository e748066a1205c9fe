import { computed, ref } from 'vue'
import { mallRecord } from '@/api/answers'
import { getMallPayInfo, payMallOrder } from '@/api/mallApi'
import { useRecord } from '@/components/pagedList'
import {
  askPayInfo,
  awaitPayRequest,
  beginPayAttempt,
  endPayAttempt,
  keepPayAttempt,
  openPayAttempt,
  PAYMENT_OVER,
  reasonOfRefund,
  tellMallOfPayment,
  tellOfPayment,
} from '@/domain/mallOrder'
import {
  cancellationsSettled,
  confirmOnceMore,
  doubtFromNow,
  lostBy,
  PAYMENT_PENDING,
  RESULT_UNKNOWN,
} from '@/domain/pay'
import { zqfStatEvent } from '@/domain/statistics'
import { tellFailure, toast, type ToastOptions } from '@/platform/feedback'
import { openPayAddress, payInWechat } from '@/platform/payment'
import { back, leaveFor, onReturn, pageUrl, redirect, stack, useBusy, useIsHere, useQuery } from '@/runtime'
import type { MallPayInfo, MallPayment } from '@/types'
import { appEvents, useAppEvent } from '@/utils/events'
import { failureText, isRefusal, lookUp, NETWORK_GONE, optional } from '@/utils/failures'
import { delay } from '@/utils/time'
import { num } from '@/utils/values'
import { offeredMethods, type PayMethod } from './payMethods'

const ordersUrl = pageUrl('pagesLz/order/index', { orderType: 3 })
/** With the empty `state`, `leaveFor` doesn't go back to a list of unpaid orders, but opens that of all orders. */
const allOrdersUrl = pageUrl('pagesLz/order/index', { orderType: 3, state: '' })

const needsWechat = (method: PayMethod, { data }: MallPayment) =>
  method === 'wechat' || (method === 'combo' && typeof data === 'object' && !!data.timeStamp)

const ADDRESSES = ['native', 'redirect']

/** Pays in WeChat and gives the outcome. If the mall gives a URL to pay at instead, opens it and gives nothing. */
async function payOutside({ actionType = '', data }: MallPayment) {
  if (ADDRESSES.includes(actionType)) return openPayAddress(String(data))
  return actionType || typeof data === 'string' ? 'failed' : payInWechat(data ?? {})
}

/** Pays an order of the mall. While an earlier attempt may still take money, another one needs the member's consent. */
export function useMallPayment() {
  const { paySn = '', payMethodType = 'create' } = useQuery<'pagesMall/view/order/pay'>()
  const successUrl = pageUrl('pagesMall/view/order/tradeSuccess', { orderSn: paySn, sourceType: 'tradeSuccess' })
  const isNew = payMethodType === 'create'
  const isHere = useIsHere()
  const tell = (text: string, options?: ToastOptions) => tellOfPayment(paySn, text, options)
  const over = ref('')

  /** If this loads again during a payment, no toast says that the order is over: `pay` shows the outcome. */
  const { record: payInfo, frame, refresh } = useRecord(() => loadPayInfo(() => !busy.value))

  const chosen = ref<PayMethod>('wechat')
  const payMethod = computed({
    get(): PayMethod | undefined {
      const offered = offeredMethods(payInfo.value ?? {})
      return offered.includes(chosen.value) ? chosen.value : offered[0]
    },
    set: method => void (chosen.value = method!),
  })

  const openAttempt = () => openPayAttempt(paySn)
  const endAttempt = () => endPayAttempt(paySn)

  /** Finds what there is to pay. Gives nothing once the order takes no payment any more; `over` then says why. */
  async function findPayInfo(): Promise<MallPayInfo | undefined> {
    const { state, msg, data } = await askPayInfo(paySn, { isNew })
    if (state === PAYMENT_OVER) over.value = msg || '订单已结束'
    if (over.value) return undefined
    return data
  }

  async function loadPayInfo(mayTell = () => true) {
    const known = openAttempt()?.refusal
    const found = await findPayInfo().catch(failure => {
      if (openAttempt()?.isPaid) void tellMallOfPayment({ again: true })
      throw failure
    })
    const refusal = openAttempt()?.refusal
    if (refusal && !known) tell(refusal)
    if (over.value && isHere() && mayTell()) {
      toast(`${over.value},2s后自动跳转订单列表`, { duration: 2000 })
      void leave(2000, allOrdersUrl)
    }
    return found
  }

  /** Leaves this page for `url`, or goes back. If no page lies below, as after a reload, opens the list of orders. */
  async function leave(pause: number, url?: string) {
    await delay(pause)
    if (!isHere()) return
    if (url) await leaveFor(url)
    else await (stack.length > 1 ? back() : redirect(ordersUrl))
  }

  /** Loads and shows what there is to pay now. Gives true only if the mall says that the order is still unpaid. */
  async function checkUnpaid(): Promise<boolean> {
    try {
      payInfo.value = (await lookUp(loadPayInfo)) ?? payInfo.value
      if (over.value) appEvents.emit('getOrderList')
      return !over.value
    } catch (failure) {
      tell(failureText(failure, RESULT_UNKNOWN))
      return false
    }
  }

  async function send(method: PayMethod): Promise<MallPayment | undefined> {
    const attempt = { paySn, payMethod: method, isNew }
    const earlier = openAttempt()
    // Saved first: after a reload, the app must know that the mall may have taken money. WeChat takes it only later.
    beginPayAttempt(method === 'wechat' ? attempt : { ...attempt, doubtEnds: lostBy() })
    zqfStatEvent({ behaviorType: 'payApply', paySn })
    const answer = payMallOrder({ payMethod: method, paySn, payType: 'App' })
    awaitPayRequest(paySn, answer)
    try {
      const payment = mallRecord(await answer) ?? {}
      keepPayAttempt(attempt)
      return payment
    } catch (failure) {
      if (isRefusal(failure)) {
        endAttempt()
        // The refusal is only about this attempt. If WeChat has paid an earlier one, the mall must still be told.
        if (earlier?.isPaid) keepPayAttempt(earlier)
        if (isHere()) tellFailure(failure)
        else tell(failureText(failure, '支付失败'))
        void refresh()
      } else if (await checkUnpaid()) tell(openAttempt() ? RESULT_UNKNOWN : '支付失败，请重新支付')
    }
  }

  const tellPaid = () => tell('支付成功!', { duration: 700 })

  /** Tells the mall of a payment. If the money will be refunded, gives the reason. */
  async function tellMall(isCombined: boolean): Promise<string | undefined> {
    await findPayInfo().catch(() => {})
    if (openAttempt()) void tellMallOfPayment({ again: true })
    else appEvents.emit('getOrderList')
    // WeChat has paid only its part of a combined payment. Wait up to six seconds for the mall's answer about the rest.
    for (let looks = 0; isCombined && looks < 30 && openAttempt() && !openAttempt()!.refusal; looks++) await delay(200)
    const attempt = openAttempt()
    return attempt ? attempt.refusal : reasonOfRefund(paySn)
  }

  async function goOn(method: PayMethod, payment: MallPayment) {
    const outcome = await payOutside(payment).catch(() => 'failed')
    if (outcome === 'paid') {
      // Remembered before the mall is told: if it doesn't hear of the payment now, the app tells it again later.
      keepPayAttempt({ paySn, payMethod: method, isNew, isPaid: true, doubtEnds: doubtFromNow() })
      const isCombined = method === 'combo'
      const telling = tellMall(isCombined).catch(() => undefined)
      const refund = await optional(telling, isCombined ? 6000 : 3000)
      const otherwise = refund || (isCombined && openAttempt() ? PAYMENT_PENDING : '')
      if (otherwise) tell(otherwise, { duration: 2000 })
      else tellPaid()
      if (!refund) void telling.then(late => late && tell(late))
      if (isNew) await (otherwise ? leave(2000, ordersUrl) : leave(0, successUrl))
      else await leave(800)
    } else if (outcome && (await checkUnpaid())) {
      tell('支付已取消，可在订单中继续支付或取消整单', { duration: 2000 })
      await (isNew ? leave(1000, ordersUrl) : leave(800))
    }
  }

  const { busy, run: pay } = useBusy(async pass => {
    // Noted at the tap: the member has agreed to this method and this amount only.
    const method = payMethod.value
    const agreed = num(payInfo.value?.needPay)
    await cancellationsSettled()
    if (!method || over.value || (openAttempt() && !(await checkUnpaid()))) return
    // If the member doesn't want to pay again, show what has come of the earlier attempt.
    const earlier = openAttempt()
    if (earlier && !(await confirmOnceMore(pass, earlier))) return void (pass() && checkUnpaid())
    // The shop may have changed the price. With WeChat, which shows it, the payment goes on even without an answer.
    const isShown = method === 'wechat'
    const price = () => getMallPayInfo({ paySn, payFrom: isNew ? 1 : 2 })
    const asked = isShown ? optional(price()) : lookUp(price)
    const answer = await asked.catch(failure => void (pass() && tellFailure(failure)))
    if (!pass() || !(answer || isShown)) return
    if (answer?.state === PAYMENT_OVER) return checkUnpaid()
    if (!answer?.data && !isShown) return toast(answer?.msg || NETWORK_GONE)
    payInfo.value = answer?.data ?? payInfo.value
    if (num(payInfo.value?.needPay) !== agreed) return toast('订单金额已更新，请确认后支付')
    const payment = await send(method)
    if (!payment) return
    if (needsWechat(method, payment)) {
      // If the member has left the page meanwhile, no pay app opens.
      if (pass()) await goOn(method, payment)
      else endAttempt()
    } else {
      endAttempt()
      appEvents.emit('getOrderList')
      tellPaid()
      await leave(1000, successUrl)
    }
  })

  onReturn(() => !busy.value && openAttempt() && refresh())
  // The event also comes when the mall has learned of a payment, for which the member may be waiting here.
  useAppEvent('getOrderList', () => isHere() && !busy.value && !over.value && refresh())

  return {
    payInfo,
    frame,
    payMethod,
    /** Why there is nothing to pay any more. */
    over,
    busy,
    pay,
  }
}
