import { mallAnswer, mallRecord } from '@/api/answers'
import { sendOnce } from '@/api/sendOnce'
import { addToMallCart, getMallCart } from '@/api/mallApi'
import { toast } from '@/platform/feedback'
import type { Pass } from '@/runtime'
import { ofThisSession, sessionEpoch } from '@/store'
import type { MallCartLine } from '@/types'
import { num } from '@/utils/values'
import { mallCartLines } from './lines'

export const ADDED = '加入购物车成功！'

type ProductId = MallCartLine['productId']

/**
 * The functions made by `sendOnce`, one for each session and product. If a request to add goods gets no answer, the
 * function finds out whether the goods are in the cart.
 */
const adds = new Map<string, ReturnType<typeof sendOnce>>()

/** Called when the cart has been loaded. The member then sees which goods have arrived, so another tap adds more. */
export const forgetUnanswered = (): void => adds.clear()

/** How many of a product the member's cart holds. */
const askCount = async (productId: ProductId) =>
  mallCartLines(mallRecord(await getMallCart()))
    .filter(line => String(line.productId) === String(productId))
    .reduce((sum, { buyNum }) => sum + num(buyNum), 0)

/** Adds `wanted` pieces of a product. If they have arrived but the answer got lost, repeating the tap adds no more. */
export async function addForMember(productId: ProductId, wanted: number | Promise<number>, pass: Pass): Promise<void> {
  // Called before the first `await`: after it, another member may have logged in, and would get the goods.
  const send = ofThisSession(addToMallCart)
  const product = `${sessionEpoch()} ${productId}`
  const once = adds.get(product) ?? sendOnce(() => askCount(productId), { several: true })
  adds.set(product, once)

  const add = async (number: number) => mallAnswer(await send({ productId, number }))
  toast((await once(add, await wanted, pass))?.msg ?? ADDED)
}
