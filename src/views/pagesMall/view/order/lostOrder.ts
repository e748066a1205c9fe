import { mallRecord } from '@/api/answers'
import { getMallPayInfo, submitBalance, submitMallOrder } from '@/api/mallApi'
import { findNewestOrders } from '@/domain/mallOrder'
import { lostBy } from '@/domain/pay'
import { thisSession } from '@/store'
import { askedAgain, PATIENCE, unlessLost } from '@/utils/failures'
import { delay } from '@/utils/time'
import { num } from '@/utils/values'
import type { MallCheckout, MallPurchase, Notes } from './checkout'
import { findPlaced, type Placing } from './openOrders'
import { findOrdered, isToldAlike } from './ordered'

/** How far the mall is with an order; the payment of any other isn't decided yet. */
export const [FAILED, CREATED] = [2, 3]

/** What is said when nobody can tell what has become of an order. */
export const ORDER_UNKNOWN = '网络异常，暂时查不到结果，请稍后在订单中查看'

/** How often a new order is looked for. */
export const LOOKS = 6

/** What an order that is about to be sent will be known by. Nobody waits long for the list. */
export async function tracesOf(checkout: MallCheckout, marks: Placing, { isBalance }: MallPurchase): Promise<Placing> {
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
    const { paySn } = (await findPlaced(placing)) ?? {}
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
