import { computed, ref, watch } from 'vue'
import { mallRecord, PURCHASE_REFUSED, refusalOf, toldAnswer } from '@/api/answers'
import { checkCartLines, checkPurchase, emptyInvalidLines, getMallPayInfo, previewBalance } from '@/api/mallApi'
import { usePoll } from '@/components/usePoll'
import { usePopupFor } from '@/components/usePopupFor'
import { ADDRESS_CHANGED } from '@/domain/address'
import { ADDRESS_UNSERVED } from '@/domain/mallCart'
import { PAYMENT_OVER } from '@/domain/mallOrder'
import { getCartNum } from '@/domain/mallSession'
import { confirmAnother, doubtFromNow } from '@/domain/pay'
import { needMallMember } from '@/domain/session'
import { zqfStatEvent } from '@/domain/statistics'
import { hideLoading, showLoading, tellFailure, textRead, toast } from '@/platform/feedback'
import { onLoad, onReturn, onUnload, pageUrl, type Pass, redirect, takePass, useIsHere, usePage } from '@/runtime'
import { thisSession } from '@/store'
import type { MallPayInfo, MallResponse, PurchaseRefusal, ReserveField } from '@/types'
import { useBusy } from '@/utils/busy'
import { appEvents } from '@/utils/events'
import { askedOften, failureText, inTime, isRefusal, unlessLost } from '@/utils/failures'
import { delay } from '@/utils/time'
import { hasValue, listOf, num } from '@/utils/values'
import {
  checkRequest,
  isMoved,
  isVirtual,
  type MallPurchase,
  needsAddress,
  type Notes,
  savesMore,
  submitRequest,
} from './checkout'
import { CREATED, FAILED, findLost, LOOKS, ORDER_UNKNOWN, sendOrder, tracesOf } from './lostOrder'
import {
  closeOpen,
  findOpen,
  isCartEmptied,
  isNews,
  isSame,
  keepOpen,
  marksOf,
  noteOpen,
  type Placing,
  redirectParcel,
  sealNotes,
  wantedOf,
} from './openOrders'
import { NOT_SERVED, type useCheckout } from './useCheckout'

/** The refusals that a popup explains. */
const EXPLAINED = [1, 2, 3, 4, 5, 7]

/** How often in a row the payment may give no answer. */
const LOSSES = 10

const orderList = pageUrl('pagesLz/order/index', { orderType: 3 })

/** Whether an answer says what has become of an order. */
const isDecided = (answer?: MallResponse<MallPayInfo>): answer is MallResponse<MallPayInfo> =>
  !!answer && (answer.state !== 200 || [FAILED, CREATED].includes(num(answer.data?.dealState)))

const failText = ({ failReason }: MallPayInfo) => failReason || '提交订单失败，请稍后重试'

interface Options {
  purchase: MallPurchase
  notes: Notes
  placing: Placing
  /** What a buyer has to tell besides; nothing while something is missing there, of which it has told them. */
  collect: () => ReserveField[] | undefined
  /** The same as it stands there, complete or not. */
  entries: () => string
  /** Whether the agreement that the order needs has its tick; says so when not. */
  agrees: () => boolean
}

/** Places an order once, whatever gets lost on the way, and leads to the cashier. */
export function usePlacing(
  {
    checkout,
    choices,
    pending,
    frame,
    reload,
    placed,
    findAddress,
    isAddressed,
    settle,
    renew,
    renewOnReturn,
    tell,
    seenNow,
    refusal: undeliverable,
    isUnserved,
    obstacle,
  }: ReturnType<typeof useCheckout>,
  { purchase, notes, placing, collect, entries, agrees }: Options,
) {
  const page = usePage()
  const isHere = useIsHere()
  const refusal = usePopupFor<PurchaseRefusal>()
  /** It leads on and takes no further tap. */
  const isDone = ref(false)
  /** Whether whoever has tapped is still at this phone. */
  let isTheirs = thisSession()
  /** Whether a tap leads to an order that was sent before it. */
  let isEarlier = false
  let reserveInfoList: ReserveField[] | undefined
  let checkId: string | undefined

  function note(news: Placing) {
    Object.assign(placing, news)
    if (placing.id) noteOpen(placing.id, news)
  }

  /** The memory still has it for the next checkout. */
  function putAside() {
    for (const key in placing) delete placing[key as keyof Placing]
  }

  function forget() {
    if (placing.id) closeOpen(placing.id)
    putAside()
  }

  function leadOn(url: string) {
    isDone.value = true
    putAside()
    if (isHere()) void redirect(url)
  }

  /** The order is made, wherever its member is by then. */
  function count(paySn?: string) {
    const isFirstNews = !isDone.value && !placing.isMade && !purchase.isBalance && !purchase.isPlaced
    if (isFirstNews) zqfStatEvent({ behaviorType: 'buy', paySn })
    isDone.value = true
    if (purchase.isCart) void getCartNum()
  }

  function take({ state, msg, data = {} }: MallResponse<MallPayInfo>): boolean {
    if (!isDecided({ state, data })) return true
    if (state === PAYMENT_OVER) {
      isDone.value = true
      forget()
      toast(`${msg},2s后自动跳转订单列表`, { duration: 2000 })
      setTimeout(leadOn, 2000, orderList)
    } else if (state !== 200) tellFailure({ msg })
    else if (num(data.dealState) === FAILED) {
      forget()
      toast(failText(data))
    } else {
      count(placing.paySn)
      note({ isMade: true })
      const isNoted = !placing.notes || placing.notes === sealNotes(notes)
      // Where nothing shows yet, or no price, the coupons and points tell.
      const shown = isEarlier && !pending.value ? checkout.value?.preview.totalAmount : undefined
      const lacksSaving = !!placing.chosen && savesMore(notes.chosen, placing.chosen)
      const isOtherSum = hasValue(shown) ? num(shown) !== placing.amount : lacksSaving
      const others = [isOtherSum && '金额', !isNoted && '发票或留言'].filter(Boolean).join('、')
      if (isEarlier || others) toast(`上一笔订单已提交，${others && `${others}与当前不同，`}请核对后支付`)
      leadOn(pageUrl('pagesMall/view/order/pay', { paySn: placing.paySn, payMethodType: 'create' }))
    }
    return false
  }

  // They may leave, and order the same again from another checkout.
  watch(
    () => choices.value.address,
    address => address && checkout.value && placing.id && note(wantedOf(placing, address)),
  )

  /** The order goes where its member wants it by now; false while that isn't possible yet. */
  async function isOnItsRoad(): Promise<boolean> {
    const address = checkout.value ? choices.value.address : await findAddress(placing.wanted?.addressId)
    // Its cashier looks for what the member wants.
    if (!address) return true
    const news = await redirectParcel(placing, address)
    if (news) note(news)
    return !!news
  }

  async function findMade() {
    const answer = toldAnswer(await getMallPayInfo({ paySn: placing.paySn, payFrom: 1 }))
    // Its cashier tells of an address that the mall refuses.
    const isSettled = () =>
      isOnItsRoad().catch(failure => (placing.id && isRefusal(failure)) || Promise.reject(failure))
    return num(answer.data?.dealState) !== CREATED || (await isSettled()) ? answer : undefined
  }

  let losses = 0
  const poll = usePoll({
    ask: askedOften(findMade),
    take(answer) {
      losses = answer ? 0 : losses + 1
      if (answer) return take(answer)
      if (losses < LOSSES) return true
      toast(ORDER_UNKNOWN)
    },
    failed: tellFailure,
    pause: 200,
  })

  const sending = ref(false)
  const isOnItsWay = () => sending.value || poll.polling.value
  /** Keeps the member from changing what is on its way. The back key still leads elsewhere. */
  watch(
    () => page.state.visible && isOnItsWay(),
    isOn => (isOn ? showLoading('正在提交订单', true) : hideLoading()),
    { flush: 'sync' },
  )
  async function whileSending<T>(work: () => Promise<T>): Promise<T> {
    sending.value = true
    try {
      return await work()
    } finally {
      sending.value = false
    }
  }

  /** Tells a member who has left what has become of their order, and their list of orders. */
  async function announce(paySn: string) {
    const { id } = placing
    let answer: MallResponse<MallPayInfo> | undefined
    for (let look = 0; look < LOOKS && !isDecided(answer); look++) {
      if (look) await delay(1000)
      if (!isTheirs()) return
      answer = await getMallPayInfo({ paySn, payFrom: 1 })
        .then(toldAnswer)
        .catch(() => undefined)
    }
    if (!isTheirs()) return
    const { state, data = {} } = answer ?? {}
    const isMade = state === 200 && num(data.dealState) === CREATED
    if (isMade) {
      count(paySn)
      // The mall takes what is in the cart when the order arrives.
      const isAsAgreed = !hasValue(data.needPay) || num(data.needPay) === placing.amount
      const isRight = isAsAgreed && (await unlessLost(isOnItsRoad()).catch(() => false))
      // Another checkout may have led to its cashier by then.
      if (!id || isNews(id)) toast(`上一笔订单已提交，${isRight ? '可在订单中' : '请核对后'}支付`)
      if (id) noteOpen(id, { isMade: true })
    } else if (isDecided(answer)) {
      if (id) closeOpen(id)
      toast(`上一笔订单：${state === 200 ? failText(data) : failureText(answer, '提交失败')}`)
    } else toast(`上一笔订单：${ORDER_UNKNOWN}`)
    appEvents.emit('getOrderList')
  }

  /** Goes on with an order that has been sent; false when there is none. */
  async function resume(): Promise<boolean> {
    const agreed = checkout.value && num(checkout.value.preview.totalAmount)
    if (isTheirs() && !placing.paySn) note({ paySn: await findLost(purchase, notes, placing, agreed) })
    if (!placing.paySn) return false
    losses = 0
    if (!isHere()) void announce(placing.paySn)
    poll.start()
    return true
  }

  onUnload(() => poll.polling.value && placing.paySn && announce(placing.paySn))

  /** `address`: where it goes, as its member has read. */
  async function submit(pass: Pass, { address } = choices.value) {
    const agreed = checkout.value!
    const request = submitRequest(purchase, agreed, notes, { reserveInfoList, checkId })
    const marks = { ...marksOf(purchase, agreed, entries()), notes: sealNotes(notes), chosen: notes.chosen }
    const traces = await tracesOf(agreed, marks, purchase)
    if (!pass()) return
    if (isMoved({ ...choices.value, address }, { ...agreed, choices: choices.value })) return toast(ADDRESS_CHANGED)
    Object.assign(placing, traces)
    if (!purchase.isBalance) placing.id = keepOpen(traces)
    let loss: unknown
    try {
      note({ paySn: await sendOrder(purchase, notes, placing, request) })
    } catch (failure) {
      if (isRefusal(failure)) {
        forget()
        throw failure
      }
      loss = failure
      note({ doubtEnds: doubtFromNow() })
    }
    if (purchase.isCart) void getCartNum()
    if (!(await resume())) throw (isTraceable() && loss) || { msg: ORDER_UNKNOWN }
  }

  function explain(reason: PurchaseRefusal) {
    if (EXPLAINED.includes(num(reason.state))) refusal.open(reason)
    else toast(reason.stateValue)
  }

  /** Whether the member has told all that the order needs; says what is missing. */
  function isComplete(): boolean {
    const { preview, choices } = checkout.value!
    reserveInfoList = undefined
    if (needsAddress(checkout.value!) && !choices.address) {
      toast('请设置收货地址')
      return false
    }
    if (isVirtual(preview) && !purchase.isBalance && !(reserveInfoList = collect())) return false
    return agrees()
  }

  const check = (): Promise<MallResponse<PurchaseRefusal>> =>
    inTime(
      (purchase.isBalance ? previewBalance : checkPurchase)(
        checkRequest(purchase, checkout.value!, notes, reserveInfoList),
      ),
    )

  /** Whether the mall takes the order as it is; says what stands against it. */
  function isTaken(answer: MallResponse<PurchaseRefusal>): boolean {
    checkId = answer.data?.checkId
    if (answer.state === PURCHASE_REFUSED) explain(refusalOf(answer))
    else mallRecord(answer)
    return answer.state === 200
  }

  const explainDelivery = () =>
    undeliverable.value &&
    !isUnserved.value &&
    refusal.open({ ...undeliverable.value, stateValue: '以下产品不支持当前地址配送' })
  watch(undeliverable, explainDelivery)

  /** What the mall refuses, such as a coupon, may have been spent on another phone. */
  async function renewOnceRead() {
    await textRead()
    if (isHere() && checkout.value) await renew().catch(console.error)
  }

  /** Whether it shows that an order hasn't arrived. */
  const isTraceable = () => purchase.isBalance || !!placing.before
  const mayStillArrive = () => !purchase.isBalance && (!placing.before || Date.now() < num(placing.doubtEnds))

  /** Looks for what was sent from another checkout: the same, or all that was in a cart with nothing left in it. */
  async function takeOver(marks?: Placing): Promise<boolean> {
    const isEmptied = async () => purchase.isCart && frame.refused && isCartEmptied().catch(() => false)
    if (placing.goods || !(marks || (await isEmptied()))) return false
    const isSought = marks ? isSame(marks) : ({ isCart }: Placing) => !!isCart
    Object.assign(placing, await whileSending(() => findOpen(isSought)))
    return true
  }

  /** Lets one way to an order run at a time, until its cashier opens. */
  const { busy, run } = useBusy(async (work?: (pass: Pass) => Promise<unknown>) => {
    const pass = takePass()
    isTheirs = thisSession()
    if (poll.polling.value || isDone.value) return
    try {
      // What was sent of a balance may no longer be what the member wants, and its order tells.
      if (purchase.isBalance) placing.paySn = undefined
      if (work && checkout.value && !(await whileSending(isAddressed))) return
      const shown = !purchase.isBalance && work && checkout.value
      const marks = shown && marksOf(purchase, { ...shown, choices: choices.value }, entries())
      const isFirst = await takeOver(marks || undefined)
      // What the shop has been told stays in an order. An address still changes there.
      const isWanted = !marks || marks.told === placing.told
      isEarlier = isFirst || !!marks
      if (marks && placing.goods && isWanted) note(wantedOf(placing, choices.value.address))
      if (placing.goods && isWanted && (await whileSending(resume))) return
      isEarlier = false
      if (!pass()) return
      const mayCome = placing.goods && mayStillArrive()
      if (!work && mayCome) toast(ORDER_UNKNOWN)
      const goesOn = work && (!mayCome || (await confirmAnother('上一笔订单', '再次提交将另行下单', pass)))
      if (!goesOn) {
        // Another look may find the list of orders again.
        if (isFirst && !placing.before) putAside()
        return
      }
      if (isWanted) forget()
      else putAside()
      await work(pass)
    } catch (failure) {
      if (!isHere()) return
      tellFailure(failure)
      if (failureText(failure)) void renewOnceRead()
    }
  })

  const place = () => {
    const seen = seenNow()
    return run(pass =>
      whileSending(async () => {
        if (!(await needMallMember(pass)) || !(await settle({ seen })) || obstacle.value || !pass()) return
        if (undeliverable.value) return explainDelivery()
        const read = choices.value
        if (!placed.value) {
          const answer = isComplete() && (await check())
          if (!answer || !pass() || !isTaken(answer)) return
          // What is ticked in the cart may be changed on another phone. Before the check, the mall would take new prices
          // for seen.
          if (!(await settle({ anew: purchase.isCart }))) return
        }
        await submit(pass, read)
      }),
    )
  }

  const goNext = () => run(pass => whileSending(() => submit(pass)))

  const reprice = () => void renew().catch(console.error)

  /** Takes goods out of the order. They may be gone also when no answer says so, and the page must not go on with them. */
  async function leaveOut<Answer>(removal: Promise<Answer>): Promise<Answer> {
    await removal.catch(() => renew().catch(console.error))
    return removal
  }

  /** Orders without the goods that stand in the way. */
  const delNext = (state: number) =>
    run(async pass => {
      if (state === NOT_SERVED) {
        const cartIds = listOf(refusal.record.value?.productList).flatMap(({ cartId }) => cartId ?? [])
        // What was never in a cart can't be taken out of it.
        if (!cartIds.length) return toast(ADDRESS_UNSERVED)
        const removal = checkCartLines({ cartIds: cartIds.join(), checked: 0 })
        await leaveOut(removal.then(answer => mallRecord(answer, '操作失败')))
        return renew(true)
      }
      await whileSending(async () => {
        // The mall takes the prices of a preview as seen: what has become dearer shows only before the next one.
        const answer = await leaveOut(emptyInvalidLines().then(mallRecord).then(check))
        const isAsWanted = await settle({ anew: true, isReduced: true })
        if (!pass() || !isTaken(answer)) return
        if (isAsWanted && !obstacle.value && !undeliverable.value) await submit(pass)
      })
    })

  onReturn(() => {
    // What is ordered meanwhile has left the cart.
    if (checkout.value)
      renewOnReturn(() => !sending.value).catch(failure => isOnItsWay() || isDone.value || tell(failure))
    else if (frame.failure) void reload()
  })
  // After a reload, and when the member tries to load the page again.
  onLoad(() => run())
  watch([() => frame.loading, () => frame.refused], news => news.some(Boolean) && run())

  return {
    busy: computed(() => busy.value || poll.polling.value || isDone.value),
    place,
    goNext,
    delNext,
    reprice,
    refusal,
  }
}
