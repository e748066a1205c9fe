/*
 * Sells a gift card in two ways: through a payment channel with a mini program, or for points with
 * a single request. Both hand `ordersOf` to the payment code, which can thus tell from the
 * member's order numbers whether an earlier attempt led to an order. `isAsAgreed` renews the
 * shared `offer` in place, so code that runs after it has to read the price and money from `offer`
 * again.
 */
import { computed, reactive, ref } from 'vue'
import { buyGiftCardByIntegralApi, findMyGiftCardOrderPageApi, getGiftCardOrderInfoApi } from '@/api/lzApi'
import type { CardOnSale } from '@/domain/giftCard'
import { orderRows, readVoucherOrder } from '@/domain/order'
import { atAgreedPrice, channelPayments, payChannels, recordedPayments, useChannelPayment } from '@/domain/pay'
import { succeeds } from '@/platform/feedback'
import { leaveFor, openUrl, pageUrl, takePass, useBusy, useIsHere } from '@/runtime'
import { useRootStore } from '@/store'
import { failureText } from '@/utils/failures'
import { num } from '@/utils/values'
import { renewCard } from './cardsOnSale'

/**
 * Orders are matched by card name within these 20 rows only, so an order further down the list
 * isn't found.
 */
const newest = { page: 1, limit: 20 }
const states = { 1: 'paying', 2: 'paid' } as const

export const voucherChannels = payChannels.filter(({ name }) => name === '微信')
const done = () => pageUrl('pagesLz/giftCard/paySuccess')
const record = () => pageUrl('pagesLz/order/index', { orderType: 2 })

/** The order numbers of the member's purchases of a card. */
const ordersOf = async ({ name }: CardOnSale) =>
  orderRows(await findMyGiftCardOrderPageApi(newest), newest, readVoucherOrder).rows.flatMap(order =>
    order.name === name && order.orderNo ? [order.orderNo] : [],
  )

/** Loads the price of a card anew. If it has changed or the request fails, tells the member and gives false. */
const isAsAgreed = (offer: CardOnSale) =>
  succeeds(() =>
    atAgreedPrice(
      () => offer.price,
      () => renewCard(offer),
    ),
  )

/** Buys a card. The member pays in a mini program, which also creates the order. */
export function useVoucherPayment(offer: CardOnSale) {
  // These are copies from the time of the call. `renewCard` changes `offer` later, but not them.
  const { id, price, takesPoints } = offer
  const orderno = ref('')
  const payments = channelPayments<undefined, Pick<CardOnSale, 'id' | 'price'>>({
    kind: 'voucher',
    thing: id,
    name: '上一笔购买',
    again: '再次购买将另行扣款',
    async look({ orderno, before, isCalledOff }) {
      // Without a known number, the first order that wasn't there before counts as this purchase:
      // with A1 in `before` and A2, A1 listed now, it is A2.
      const orderNo = orderno || (await ordersOf(offer)).find(number => !before?.includes(number))
      if (!orderNo) return { state: isCalledOff ? 'closed' : 'paying', order: undefined }
      const answer = await getGiftCardOrderInfoApi({ orderNo })
      // Status 1 gives "paying" and 2 gives "paid". Any other status counts as closed.
      const state = states[num((answer.data ?? answer).payStatus) as keyof typeof states] ?? 'closed'
      return { state, order: undefined, orderno: orderNo, msg: '支付失败，请重新支付' }
    },
  })
  const payment = useChannelPayment({
    payments,
    orderno,
    bill: { id, price },
    channels: voucherChannels,
    // A function, so that the amount is the one in `offer` after the price check.
    due: () => offer.money,
    orders: () => ordersOf(offer),
    // Built on demand, so that it has the current token and, once `orderno` is set, the number of
    // the existing order.
    miniProgram: () => ({
      path: 'pagesLz/giftCard/appPay',
      query: {
        giftCardId: id,
        buyCount: 1,
        totalMoney: offer.money,
        type: takesPoints ? 2 : 1,
        appToken: useRootStore().vuex_token,
        ...(takesPoints && { pointsPrice: offer.points }),
        ...(orderno.value && { orderNo: orderno.value }),
      },
      version: useRootStore().vuex_paySettings.apppay_mini_program_version,
    }),
    success: done,
    record,
    texts: { failed: '支付失败', pending: '支付处理中，请稍后在我的提货券查看' },
  })
  async function pay() {
    const pass = takePass()
    if (!takesPoints || (await isAsAgreed(offer))) await payment.payWith(pass)
  }
  return Object.assign(payment, { pay, isOpen: computed(() => payments.all().length > 0) })
}

/** Exchanges points for a card. The page can use the result like that of `useVoucherPayment`. */
export function useVoucherExchange(offer: CardOnSale) {
  const isHere = useIsHere()
  const exchanges = recordedPayments({
    kind: 'voucher',
    thing: offer.id,
    name: '上一笔兑换',
    again: '再次兑换将另行扣除积分',
    numbers: () => ordersOf(offer),
  })
  // Has the fields that the page expects of a payment's dialogs. The exchange itself sets only
  // `ended` and `message`.
  const dialogs = reactive({
    payName: '',
    asking: false,
    ended: false,
    message: '',
    walletMissing: false,
    onClose: () => void (dialogs.ended = false),
  })
  const showEarlier = () => isHere() && openUrl(record())
  // Looks at once whether an exchange from an earlier visit went through. If so, the orders open,
  // unless the member has left the page meanwhile.
  void exchanges.settle().then(({ earlier }) => earlier && showEarlier())

  const { busy, run: pay } = useBusy(async pass => {
    if (!(await isAsAgreed(offer))) return
    const exchange = () => buyGiftCardByIntegralApi({ giftCardId: offer.id, buyCount: 1 })
    try {
      // Any result other than "earlier" and "paid" leaves the page as it is. A failure opens the
      // dialog below.
      const end = await exchanges.pay(exchange, pass)
      if (end === 'earlier') await showEarlier()
      if (end === 'paid' && isHere()) await leaveFor(done())
    } catch (failure) {
      Object.assign(dialogs, { ended: true, message: failureText(failure, '兑换失败') })
    }
  })
  // `reactive` unwraps the refs, so the page reads `busy` and `isOpen` without `.value`.
  return reactive({ payName: '', busy, pay, dialogs, isOpen: computed(() => exchanges.all().length > 0) })
}
