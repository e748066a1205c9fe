import { mallRecord, toldAnswer } from '@/api/answers'
import { getMallCart, getMallPayInfo, submitMallOrder } from '@/api/mallApi'
import { mallCartLines } from '@/domain/mallCart'
import { findNewestOrders, mallOrderStates } from '@/domain/mallOrder'
import { paymentMemory } from '@/domain/pay'
import { pageUrl, redirect } from '@/runtime'
import type { MallOrderSummary, MallPayInfo, MallResponse } from '@/types'
import { isRefusal, lookUp, optional, PATIENCE } from '@/utils/failures'
import { delay } from '@/utils/time'
import { listOf, num } from '@/utils/values'
import { piecesText } from './checkout'

/** Shown when the app can't find out whether an order has been placed. */
export const ORDER_UNKNOWN = '网络异常，暂时查不到结果，请稍后在订单中查看'

/** A submitted order. The phone remembers it until the page to pay it, or the order's own page, opens. */
interface SentOrder {
  /** The products and how many of each, as one text to compare. */
  goods: string
  isCart: boolean
  /**
   * The payment numbers of the member's newest orders just before this order was submitted. After that, an order with
   * the same goods and another number is taken for this one. Undefined if the list of orders couldn't be loaded.
   */
  before?: string[]
  /** The payment number of this order, once the mall has told it. */
  paySn?: string
}

const memory = paymentMemory<SentOrder>('mallCheckout')
type Sought = (order: SentOrder) => boolean

/** If the member orders the same goods again within ten minutes, the app first looks for the earlier order. */
const SOON = 10 * 60_000
export const findSent = (isSought: Sought) =>
  memory.all().findLast(order => isSought(order) && Date.now() - order.id < SOON)

export const forgetSent = (isSought: Sought) =>
  memory.forget(...memory.all().flatMap(order => (isSought(order) ? [order.id] : [])))

/** The payment numbers of the newest orders. Gives nothing if they load slowly, so as not to delay the order. */
export async function knownPayments(): Promise<string[] | undefined> {
  const orders = await optional(lookUp(findNewestOrders))
  return orders?.map(({ paySn }) => String(paySn))
}

const goodsIn = ({ orderProductListVOList }: MallOrderSummary): string =>
  listOf(orderProductListVOList)
    .flatMap(({ isGift, productId, productNum }) => (num(isGift) ? [] : piecesText(productId, productNum)))
    .sort()
    .join()

/** Looks for a sent order in the list of orders, several times: a new order appears there only after a moment. */
export async function findMade({ goods, before, paySn: own }: SentOrder): Promise<MallOrderSummary | undefined> {
  const isNew = (paySn: string) => !!before && !before.includes(paySn)
  for (let look = 0; look < 6 && (own || before); look++) {
    if (look) await delay(1000)
    const orders = await lookUp(findNewestOrders)
    const made = orders.find(order => {
      const paySn = String(order.paySn)
      return own ? paySn === own : isNew(paySn) && goodsIn(order) === goods
    })
    if (made) return made
  }
  return undefined
}

export const isToPay = ({ orderState }: MallOrderSummary): boolean => num(orderState) === mallOrderStates.toPay

/** Sends an order and gives its payment number. If the answer is slow or gets lost, looks in the list of orders. */
export async function sendOrder(
  order: SentOrder,
  request: Parameters<typeof submitMallOrder>[0],
): Promise<string | undefined> {
  forgetSent(({ goods }) => goods === order.goods)
  // Remembered before it goes out: otherwise, after a reload, the member could order the same goods twice.
  const id = memory.keep(order)
  const answer = submitMallOrder(request).then(toldAnswer)
  try {
    const told = await optional(answer)
    const paySn =
      (told && mallRecord(told)?.paySn) ??
      // The mall may refuse this list and still make the order. Only the order's own answer can refuse it.
      (await findMade(order).catch(() => undefined))?.paySn ??
      mallRecord(await answer)?.paySn
    memory.note(id, { paySn })
    return paySn
  } catch (failure) {
    if (!isRefusal(failure)) throw { msg: ORDER_UNKNOWN }
    memory.forget(id)
    throw failure
  }
}

/** Values of `dealState`: creating the order has failed or succeeded. With any other value, it isn't finished yet. */
export const [FAILED, CREATED] = [2, 3]

/**
 * Waits until the mall has created an order, and gives its answer, even if that is a refusal. Rejects if the order
 * couldn't be created, or some seconds after the mall stops answering or the member leaves the page (`isHere`).
 */
export async function outcomeOf(paySn: string | undefined, isHere: () => boolean): Promise<MallResponse<MallPayInfo>> {
  const findPayInfo = async () => toldAnswer(await getMallPayInfo({ paySn, payFrom: 1 }))
  for (let heard = Date.now(); paySn && Date.now() - heard < PATIENCE; await delay(200)) {
    const answer = await lookUp(findPayInfo).catch(() => undefined)
    const { dealState, failReason } = answer?.data ?? {}
    if (answer?.state === 200 && num(dealState) === CREATED) return answer
    if (answer && (answer.state !== 200 || num(dealState) === FAILED)) {
      forgetSent(order => order.paySn === paySn)
      if (answer.state !== 200) return answer
      throw { msg: failReason || '提交订单失败，请稍后重试' }
    }
    if (answer && isHere()) heard = Date.now()
  }
  throw { msg: ORDER_UNKNOWN }
}

export async function openCashier(paySn?: string): Promise<void> {
  forgetSent(order => order.paySn === paySn)
  await redirect(pageUrl('pagesMall/view/order/pay', { paySn, payMethodType: 'create' }))
}

/**
 * Called when the mall refuses to price the cart. Perhaps no goods are ticked there any more, because an earlier order
 * has arrived without the member's knowledge. If that order is unpaid, opens the page to pay it.
 */
export async function leaveEmptyCart(isHere: () => boolean): Promise<void> {
  const sent = findSent(({ isCart }) => isCart)
  if (!sent || mallCartLines(mallRecord(await getMallCart())).some(({ isChecked }) => num(isChecked))) return
  const made = await findMade(sent)
  if (!made) throw { msg: ORDER_UNKNOWN }
  if (!isToPay(made)) return
  await outcomeOf(made.paySn, isHere)
  if (isHere()) await openCashier(made.paySn)
}
