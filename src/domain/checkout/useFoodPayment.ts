import { ref, type Ref } from 'vue'
import { payOrderBaseApi, saveOrderDiscouontInfoApi } from '@/api/lzApi'
import type { FoodOrder } from '@/domain/cart'
import { orderMaking } from '@/domain/order'
import { RESULT_UNKNOWN, useChannelPayment } from '@/domain/pay'
import { setStorage } from '@/platform/storage'
import { pageUrl, useIsHere, type Pass } from '@/runtime'
import { useRootStore } from '@/store'
import type { FoodOrderRecord } from '@/types'
import { failureText, isRefusal } from '@/utils/failures'
import { num } from '@/utils/values'
import { parseShowInteractionPopup, type PaidOrder } from './interaction'
import { mealPayments, mealRecord } from './meals'
import type { Offers } from './useOffers'

interface Terms {
  orderno: Ref<string>
  summary: FoodOrder
  /** Further fields of the request that creates the order. */
  place?: { storeTableId: string }
  offers: Offers
  /** Gives what the member has typed and chosen, as fields of the pay request. Read anew for each attempt. */
  form: () => { orderType: number; reserveTime: string | undefined; phoneNumber: string; remark: string }
  /** Further parameters for the mini program that takes WeChat payments. */
  query?: () => Record<string, number>
  /** Opens the order's page. Offered after a payment that has failed. */
  detail?: () => unknown
  /** Milliseconds between two queries for the state of the order. */
  pause?: number
  briefly?: boolean
}

/** Creates the order that `summary` describes, and pays it. If that fails, the next attempt pays the same order. */
export function useFoodPayment({ orderno, summary, place, offers, form, query, ...others }: Terms) {
  const root = useRootStore()
  const isHere = useIsHere()
  const storeIcon = ref<string>()
  let creating: Promise<void> | undefined
  let firstAttempt: number | undefined
  let wantsPopup = false

  const make = orderMaking()

  async function createNow() {
    const created = await make({ ...summary, ...place })
    orderno.value = created?.orderno ?? ''
    storeIcon.value = created?.storeIcon
    firstAttempt = undefined
  }

  /** Creates the order, if there is none yet, and loads its discounts. After a failure the next call tries again. */
  async function prepare() {
    try {
      // If an earlier payment turns out to have succeeded, `lookBack` opens the paid order, and no new one is needed.
      if ((await payment.lookBack) && !isHere()) return
      if (!orderno.value) await (creating ??= createNow())
    } catch (failure) {
      throw { msg: failureText(failure, '创建订单失败') }
    } finally {
      creating = undefined
    }
    await offers.find()
  }

  async function begin(payName: string, pass: Pass, doubt: () => void) {
    const shown = offers.payAmount.value
    await prepare()
    if (!pass()) return
    if (offers.payAmount.value !== shown) throw { msg: '优惠有变化，请确认金额后再支付' }
    const request = {
      orderno: orderno.value,
      ...summary,
      payAmount: offers.payAmount.value,
      payChannel: 'App',
      payName,
      source: 1,
      _time: (firstAttempt ??= Date.now()),
      ...form(),
      ...offers.sent(),
      ...(summary.tableInfo?.tableId && { storeTableId: summary.tableInfo.tableId }),
    }
    // For WeChat, only the discounts are saved here. The mini program reads them from the order and starts the payment.
    const isLater = payName === '微信'
    // If discounts cover the whole amount, this request completes the payment. `doubt` notes beforehand that the order
    // may be paid: if the answer gets lost, the member could otherwise pay again.
    const paysNow = !isLater && !num(request.payAmount)
    if (paysNow) doubt()
    try {
      if (isLater) return void (await saveOrderDiscouontInfoApi(request))
      const answer = await payOrderBaseApi(request)
      wantsPopup = parseShowInteractionPopup(answer)
      return answer
    } catch (failure) {
      if (failureText(failure)) await offers.findAnew()
      throw paysNow && !isRefusal(failure) ? { msg: RESULT_UNKNOWN, mayHavePaid: true } : failure
    }
  }

  function keepPaid(order: FoodOrderRecord) {
    const { payName, status, reserveTime, payTime, orderType, phoneNumber, payAmount, discount, storeDiscount } = order
    const paid: PaidOrder = {
      payName,
      status,
      orderno: order.orderno,
      reserveTime,
      payTime,
      orderType,
      phoneNumber,
      amount: payAmount,
      totalAmount: summary.totalAmount,
      discount,
      storeDiscount,
      showInteractionPopup: wantsPopup || parseShowInteractionPopup(order),
    }
    setStorage('storage_payData', JSON.stringify(paid))
  }

  const payment = useChannelPayment({
    ...others,
    payments: mealPayments,
    orderno,
    bill: summary,
    due: () => offers.payAmount.value,
    begin,
    budget: 5,
    miniProgram: () => ({
      path: 'pagesShop/payment/apppay',
      query: { orderno: orderno.value, appToken: root.vuex_token, ...query?.() },
      version: root.vuex_paySettings.apppay_mini_program_version,
    }),
    success(order) {
      keepPaid(order)
      return pageUrl('pagesShop/servicearea/reservationsuccess')
    },
    record: mealRecord,
  })

  return { storeIcon, prepare, payment }
}
