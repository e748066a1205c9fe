import { getBuyStep } from '@/api/mallApi'
import { optional } from '@/utils/failures'
import { quantityGrid } from '@/utils/quantityGrid'

export * from '@/utils/quantityGrid'

/** What a single tap puts into the cart: the least that can be bought, one where the mall doesn't say. */
export async function getAddCartNum(productId: string | number): Promise<number> {
  const answer = await optional(getBuyStep({ productId }))
  return quantityGrid((answer?.state === 200 && answer.data) || {}).min
}
