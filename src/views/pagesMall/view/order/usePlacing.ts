import { watch } from 'vue'
import { mallRecord } from '@/api/answers'
import { checkCartLines, emptyInvalidLines } from '@/api/mallApi'
import { ADDRESS_UNSERVED, addressesSaved } from '@/domain/address'
import { PAYMENT_OVER } from '@/domain/mallOrder'
import { getCartNum } from '@/domain/mallSession'
import { confirmAnother } from '@/domain/pay'
import { needMallMember } from '@/domain/session'
import { zqfStatEvent } from '@/domain/statistics'
import { hideLoading, isAsking, showLoading, tellFailure, textRead, toast } from '@/platform/feedback'
import { onReturn, pageUrl, type Pass, redirect, useBusy, useIsHere, usePage } from '@/runtime'
import { thisSession } from '@/store'
import { appEvents } from '@/utils/events'
import { failureText, NETWORK_GONE } from '@/utils/failures'
import { delay } from '@/utils/time'
import { hasValue, listOf, num } from '@/utils/values'
import { changeSince, droppedFrom, type MallPurchase, type Notes, piecesOf, type Seen, submitRequest } from './checkout'
import { sendBalance } from './balance'
import { findMade, findSent, forgetSent, isToPay, knownPayments, openCashier, outcomeOf, sendOrder } from './sentOrders'
import type { useCheckout } from './useCheckout'
import { NOT_SERVED, type useOrderCheck } from './useOrderCheck'

/** Places an order as the member has seen it, and not twice by mistake. Then opens the page to pay it. */
export function usePlacing(
  { checkout, frame, reload, choices, pending, priced, renew }: ReturnType<typeof useCheckout>,
  { refusal, mayGo, checked }: ReturnType<typeof useOrderCheck>,
  purchase: MallPurchase,
  notes: Notes,
) {
  const page = usePage()
  const isHere = useIsHere()
  const { isCart, isBalance, isPrepared } = purchase

  /** Runs `place`, `goNext` or `delNext`, one at a time: a second tap must not order again. */
  const { busy, run } = useBusy(async (pass, work: (pass: Pass) => Promise<unknown>) => {
    try {
      await work(pass)
    } catch (failure) {
      if (!isHere()) return
      tellFailure(failure)
      // A coupon may have been used on another phone. Load the price again once the member has read the reason.
      if (failureText(failure)) void textRead().then(reprice)
    }
  })
  const reprice = () => void (isHere() && renew().catch(console.error))

  /** The loading sign covers the page, so that nobody changes an order that is on its way. The back key still works. */
  watch(
    () => busy.value && page.state.visible && !isAsking.value,
    isOn => (isOn ? showLoading('正在提交订单', true) : hideLoading()),
    { flush: 'sync' },
  )

  /**
   * Whether the order may go out. If an earlier order of the same goods has arrived without the member's knowledge and
   * is still unpaid, opens that one and gives false. If nobody knows whether it has arrived, asks the member.
   */
  async function mayOrder(pass: Pass): Promise<boolean> {
    const goods = piecesOf(checkout.value!.stores).join()
    const sent = isBalance ? undefined : findSent(order => order.goods === goods)
    if (!sent) return true
    const made = await findMade(sent).catch(console.error)
    if (!pass()) return false
    const isOpen = !!made && isToPay(made)
    const isWanted = !isOpen && (!!made || (await confirmAnother('上一笔订单', '再次提交将另行下单', pass)))
    if (isOpen || isWanted) forgetSent(order => order.goods === goods)
    if (isOpen) {
      toast('上一笔订单已提交，请核对后支付')
      await redirect(pageUrl('pagesMall/view/order/detail', { orderSn: made.orderSn }))
    }
    return isWanted
  }

  /** Sends the order and opens the page to pay it. If the member has left by then, a toast says what has come of it. */
  async function submit(pass: Pass) {
    const { preview, stores } = checkout.value!
    const agreed = num(preview.totalAmount)
    const request = submitRequest(purchase, checkout.value!, notes, checked())
    const before = isBalance ? undefined : await knownPayments()
    if (!pass()) return
    const isTheirs = thisSession()
    try {
      const paySn = await (isBalance
        ? sendBalance(request, purchase.orderSn, notes, agreed)
        : sendOrder({ goods: piecesOf(stores).join(), isCart, before }, request))
      if (isCart) void getCartNum()
      const outcome = await outcomeOf(paySn, isHere)
      if (outcome.state === PAYMENT_OVER && isHere()) return await leaveForOrders(outcome.msg)
      const { needPay } = mallRecord(outcome) ?? {}
      if (!isBalance && !isPrepared) zqfStatEvent({ behaviorType: 'buy', paySn })
      if (isHere()) return await openCashier(paySn)
      // The amount can differ: the mall orders what is in the cart when the request arrives.
      const isAsAgreed = !hasValue(needPay) || num(needPay) === agreed
      if (isTheirs()) toast(`上一笔订单已提交，${isAsAgreed ? '可在订单中' : '请核对后'}支付`)
    } catch (failure) {
      if (isHere()) throw failure
      if (isTheirs()) toast(`上一笔订单：${failureText(failure, NETWORK_GONE)}`)
    }
    appEvents.emit('getOrderList')
  }

  async function leaveForOrders(reason = '订单已结束') {
    toast(`${reason},2s后自动跳转订单列表`, { duration: 2000 })
    await delay(2000)
    if (isHere()) await redirect(pageUrl('pagesLz/order/index', { orderType: 3 }))
  }

  /** The order as the member sees it at this moment. */
  const seenNow = (): Seen => ({ ...checkout.value!, choices: choices.value, isChoosing: !!pending.value })

  /** Sends the order only if it is still as the member has `seen` it. Otherwise they have to tap again. */
  async function order(seen: Seen, pass: Pass) {
    if (!(await mayGo())) return
    // The checkout has already told the member that a coupon or the points are no longer valid.
    if (droppedFrom(seen.choices, checkout.value!)) return
    const change = changeSince(seen, checkout.value!)
    if (change) toast(`${change}已更新，请确认后提交`)
    else if (pass()) await submit(pass)
  }

  function place() {
    // Noted at the tap, before prices load anew: the member has agreed to no other price.
    const seen = seenNow()
    return run(async pass => {
      if (!(await needMallMember(pass))) return
      if (await addressesSaved()) await renew()
      await priced()
      if (pass() && (await mayOrder(pass))) await order(seen, pass)
    })
  }

  const goNext = () => run(submit)

  /**
   * Leaves out the goods that the mall has refused, and orders the rest. If the mall refused them because of the
   * address, only shows the new price: the member orders with another tap.
   */
  const delNext = (state: number) =>
    run(async pass => {
      const seen = { ...seenNow(), isReduced: true }
      if (state !== NOT_SERVED) {
        mallRecord(await emptyInvalidLines())
        return order(seen, pass)
      }
      const cartIds = listOf(refusal.record.value?.productList).flatMap(({ cartId }) => cartId ?? [])
      // A product that is bought directly is in no cart, and can't be left out.
      if (!cartIds.length) return toast(ADDRESS_UNSERVED)
      mallRecord(await checkCartLines({ cartIds: cartIds.join(), checked: 0 }), '操作失败')
      await renew(true)
    })

  onReturn(() => {
    if (!checkout.value) return frame.failure && reload()
    if (!busy.value) renew().catch(failure => page.state.visible && tellFailure(failure))
  })

  return { busy, place, goNext, delNext, reprice }
}
