import { mallRecord } from '@/api/answers'
import { addToMallCart, getMallCart } from '@/api/mallApi'
import { toast } from '@/platform/feedback'
import { ofThisSession, sessionEpoch } from '@/store'
import type { MallCart, MallCartLine } from '@/types'
import { failureText } from '@/utils/failures'
import { num } from '@/utils/values'
import { mallCartLines } from './lines'

export const ADDED = '加入购物车成功！'

type ProductId = MallCartLine['productId']

/** Adds without an answer, by their product: what the cart holds of it if they have arrived. */
const unanswered = new Map<string, { number: number; count: number }>()

/** A member who has seen their cart knows what has arrived; what they add then is one more. */
export const forgetUnanswered = (): void => unanswered.clear()

/** How many of a product a cart holds. */
const countIn = (cart: MallCart | undefined, productId: ProductId) =>
  mallCartLines(cart)
    .filter(line => String(line.productId) === String(productId))
    .reduce((sum, { buyNum }) => sum + num(buyNum), 0)

const askCount = async (productId: ProductId) => countIn(mallRecord(await getMallCart()), productId)

/**
 * Puts so many of a product into the member's cart. When the answer gets lost, the cart itself tells whether they have
 * arrived; as long as it doesn't, the next tap asks it before the same goes out again.
 */
export async function addForMember(productId: ProductId, wanted: number | Promise<number>): Promise<void> {
  const add = ofThisSession(addToMallCart)
  const product = `${sessionEpoch()} ${productId}`
  const [before, number] = await Promise.all([askCount(productId), wanted])
  const count = before + number

  const lost = unanswered.get(product)
  unanswered.delete(product)
  if (lost?.number === number && before >= lost.count) return toast(ADDED)

  try {
    const answer = await add({ productId, number })
    mallRecord(answer)
    toast(answer.msg)
  } catch (failure) {
    if (failureText(failure)) throw failure
    unanswered.set(product, { number, count })
    const now = await askCount(productId).catch(() => {
      throw { msg: '网络异常，请先查看购物车' }
    })
    if (now < count) throw failure
    unanswered.delete(product)
    toast(ADDED)
  }
}
