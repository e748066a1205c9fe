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

/** What is said when nobody can tell what has become of an order. */
export const ORDER_UNKNOWN = '网络异常，暂时查不到结果，请稍后在订单中查看'

/** An order that has been sent. The phone remembers it until its cashier or its page opens for the member. */
interface SentOrder {
  /** The products and how many of each, as one text to compare. */
  goods: string
  isCart: boolean
  /**
   * The payment numbers in the list of orders before this one went out: a number that is new later belongs to this
   * order. Missing if the list couldn't be loaded.
   */
  before?: string[]
  /** The payment number of this order, once the mall has told it. */
  paySn?: string
}

const memory = paymentMemory<SentOrder>('mallCheckout')
type Sought = (order: SentOrder) => boolean

/** For ten minutes after an order was sent, another one of the same goods counts as a second try. */
const SOON = 10 * 60_000
export const findSent = (isSought: Sought) =>
  memory.all().findLast(order => isSought(order) && Date.now() - order.id < SOON)

export const forgetSent = (isSought: Sought) =>
  memory.forget(...memory.all().flatMap(order => (isSought(order) ? [order.id] : [])))

/** The payment numbers in the list of orders. Gives nothing if the list is slow: an order doesn't wait long for it. */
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
    const paySn = (told && mallRecord(told)?.paySn) ?? (await findMade(order))?.paySn ?? mallRecord(await answer)?.paySn
    memory.note(id, { paySn })
    return paySn
  } catch (failure) {
    if (isRefusal(failure)) memory.forget(id)
    else if (!order.before) throw { msg: ORDER_UNKNOWN }
    throw failure
  }
}

/** The `dealState` of an order that couldn't be created, and of one that was created. Any other: the mall is at work. */
export const [FAILED, CREATED] = [2, 3]

/**
 * Waits until the mall has created an order, and gives its answer; rejects if it can't create the order. Also gives a
 * refusal, such as that the order takes no payment any more. As long as the mall answers and the member stays on the
 * page (`isHere`), there is no limit. Otherwise rejects after some seconds.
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
 * Called when the mall refuses to price the cart. If an unpaid order that the member hasn't seen yet has taken the
 * ticked goods out of the cart, opens the cashier of that order.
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
