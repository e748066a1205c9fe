import { mallRecord } from '@/api/answers'
import { getMallPayInfo, submitBalance, submitMallOrder } from '@/api/mallApi'
import { findNewestOrders } from '@/domain/mallOrder'
import { lostBy } from '@/domain/pay'
import { thisSession } from '@/store'
import type { MallOrderSummary } from '@/types'
import { MD5 } from '@/utils/digest'
import { askedAgain, PATIENCE, unlessLost } from '@/utils/failures'
import { delay } from '@/utils/time'
import { listOf, num } from '@/utils/values'
import {
  type MallCheckout,
  type MallPurchase,
  needsAddress,
  type Notes,
  parcelText,
  piecesOf,
  piecesText,
} from './checkout'
import { findOrdered, isToldAlike } from './ordered'

/** How far an order has come whose outcome isn't known yet. */
export interface Placing {
  /** Its number among those that outlive their checkout. */
  id?: number
  /** What is in it, by which it is told from those of another phone; nothing as long as it hasn't been sent. */
  goods?: string
  /** What is to be paid for it. */
  amount?: number
  /** The payments that stood in the list of orders before this one was sent, unless the list couldn't be had. */
  before?: string[]
  /** Until then it may still arrive, though the list of orders doesn't have it. */
  doubtEnds?: number
  /** Once it has a payment, it is this order and no other. */
  paySn?: string
  /** The statistics have it. */
  isCounted?: boolean
  /** Where it goes, if it is brought. */
  destination?: string
  /** What the shop was told of its buyer, unreadable. */
  told?: string
}

/** How far the mall is with an order; the payment of any other isn't decided yet. */
export const [FAILED, CREATED] = [2, 3]

/** What is said when nobody can tell what has become of an order. */
export const ORDER_UNKNOWN = '网络异常，暂时查不到结果，请稍后在订单中查看'

/** How often a new order is looked for. */
export const LOOKS = 6

/** What tells an order from others. `entries`: what its shop wants to know of the buyer. */
export const marksOf = (checkout: MallCheckout, entries: string) => ({
  goods: piecesOf(checkout.stores).join(),
  destination: needsAddress(checkout) ? parcelText(checkout.choices.address) : undefined,
  told: entries ? MD5(entries) : undefined,
})
export type Marks = ReturnType<typeof marksOf>

/** What an order that is about to be sent will be known by. Nobody waits long for the list. */
export async function tracesOf(checkout: MallCheckout, marks: Marks, { isBalance }: MallPurchase): Promise<Placing> {
  const orders = isBalance ? undefined : await unlessLost(askedAgain(findNewestOrders)).catch(console.error)
  return {
    ...marks,
    amount: num(checkout.preview.totalAmount),
    before: orders?.map(({ paySn }) => String(paySn)),
    doubtEnds: lostBy(),
  }
}

/**
 * A balance belongs to an order that was there before. It has arrived when that order costs what was agreed to, and goes
 * where the member wants it.
 */
async function findBalance(orderSn: string | undefined, notes: Notes, agreed?: number): Promise<string | undefined> {
  const { order, lacksInvoice, notes: ordered } = await findOrdered(orderSn)
  const { dealState, needPay } = mallRecord(await getMallPayInfo({ paySn: order.paySn, payFrom: 1 })) ?? {}
  const isAsAgreed = num(needPay) === agreed && !lacksInvoice && isToldAlike(ordered, notes)
  return num(dealState) !== CREATED || isAsAgreed ? order.paySn : undefined
}

/** Whether an order in the list is the one that has been sent. Any may be an older one where the list wasn't known. */
export const isPlacedBy =
  ({ goods, before, paySn: known }: Placing) =>
  ({ paySn, orderProductListVOList }: MallOrderSummary): boolean => {
    if (known) return String(paySn) === known
    const bought = listOf(orderProductListVOList).filter(({ isGift }) => !num(isGift))
    const pieces = bought.map(({ productId, productNum }) => piecesText(productId, productNum))
    return !!before && !before.includes(String(paySn)) && pieces.sort().join() === goods
  }

/**
 * The payment of an order whose answer got lost: it may have arrived, and shows in the list a moment later. `agreed`: what
 * the member wants to pay by now.
 */
export async function findLost(
  { isBalance, orderSn }: MallPurchase,
  notes: Notes,
  placing: Placing,
  agreed = placing.amount,
): Promise<string | undefined> {
  if (isBalance) return findBalance(orderSn, notes, agreed)
  if (!placing.before) return undefined
  const isTheirs = thisSession()
  for (let look = 0; look < LOOKS && isTheirs(); look++) {
    if (look) await delay(1000)
    const paySn = (await askedAgain(findNewestOrders)).find(isPlacedBy(placing))?.paySn
    if (paySn) return paySn
  }
  return undefined
}

/** Sends an order and gives its payment. Where the answer takes long, the list of orders may show it before. */
export async function sendOrder(
  purchase: MallPurchase,
  notes: Notes,
  placing: Placing,
  request: Parameters<typeof submitMallOrder>[0],
): Promise<string | undefined> {
  if (purchase.isBalance) return mallRecord(await submitBalance(request))?.paySn
  const answer = submitMallOrder(request).then(sent => mallRecord(sent)?.paySn)
  let isOver = false
  const end = () => void (isOver = true)
  answer.then(end, end)
  async function look(): Promise<string | undefined> {
    await delay(PATIENCE)
    if (isOver) return answer
    return (await findLost(purchase, notes, placing).catch(console.error)) || look()
  }
  return Promise.race([answer, look()])
}
