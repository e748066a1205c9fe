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

/** An order that has been sent, until its member is led to it. */
interface SentOrder {
  /** What is in it. */
  goods: string
  isCart: boolean
  /** The payments that stood in the list of orders before, unless it couldn't be had. */
  before?: string[]
  /** Its own, once it is known. */
  paySn?: string
}

const memory = paymentMemory<SentOrder>('mallCheckout')
type Sought = (order: SentOrder) => boolean

/** Whoever buys the same again so soon means the order that they know nothing of. */
const SOON = 10 * 60_000
export const findSent = (isSought: Sought) =>
  memory.all().findLast(order => isSought(order) && Date.now() - order.id < SOON)

export const forgetSent = (isSought: Sought) =>
  memory.forget(...memory.all().flatMap(order => (isSought(order) ? [order.id] : [])))

/** The payments in the list of orders. An order doesn't wait long for them. */
export async function knownPayments(): Promise<string[] | undefined> {
  const orders = await optional(lookUp(findNewestOrders))
  return orders?.map(({ paySn }) => String(paySn))
}

const goodsIn = ({ orderProductListVOList }: MallOrderSummary): string =>
  listOf(orderProductListVOList)
    .flatMap(({ isGift, productId, productNum }) => (num(isGift) ? [] : piecesText(productId, productNum)))
    .sort()
    .join()

/** Looks for an order in the list of orders, which has it only after a moment. */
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

/** Sends an order and gives its payment. Where the answer takes long or gets lost, the list of orders may tell of it. */
export async function sendOrder(
  order: SentOrder,
  request: Parameters<typeof submitMallOrder>[0],
): Promise<string | undefined> {
  forgetSent(({ goods }) => goods === order.goods)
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

/** How far the mall is with an order; any other one is still being made. */
export const [FAILED, CREATED] = [2, 3]

/**
 * What the mall says once it has made an order; rejects when there won't be one. As long as it is at work, its member waits
 * (`isHere`). Without an answer, or after they have left, nobody asks for long.
 */
export async function outcomeOf(paySn: string | undefined, isHere: () => boolean): Promise<MallResponse<MallPayInfo>> {
  const ask = async () => toldAnswer(await getMallPayInfo({ paySn, payFrom: 1 }))
  for (let heard = Date.now(); paySn && Date.now() - heard < PATIENCE; await delay(200)) {
    const answer = await lookUp(ask).catch(() => undefined)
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

/** Leads from an empty cart to the order that has emptied it, unless its member has seen that one. */
export async function leaveEmptyCart(isHere: () => boolean): Promise<void> {
  const sent = findSent(({ isCart }) => isCart)
  if (!sent || mallCartLines(mallRecord(await getMallCart())).some(({ isChecked }) => num(isChecked))) return
  const made = await findMade(sent)
  if (!made) throw { msg: ORDER_UNKNOWN }
  if (!isToPay(made)) return
  await outcomeOf(made.paySn, isHere)
  if (isHere()) await openCashier(made.paySn)
}
