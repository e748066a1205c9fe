import { getBuyStep } from '@/api/mallApi'
import { optional } from '@/utils/failures'
import { quantityGrid } from '@/utils/quantityGrid'

export * from '@/utils/quantityGrid'

/** How many pieces one tap adds to the cart: the smallest number that can be bought, or one if the mall names none. */
export async function getAddCartNum(productId: string | number): Promise<number> {
  const answer = await optional(getBuyStep({ productId }))
  return quantityGrid((answer?.state === 200 && answer.data) || {}).min
}
