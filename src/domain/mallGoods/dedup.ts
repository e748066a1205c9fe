import type { DecoGoods } from '@/types'
import { num } from '@/utils/values'

/** A product in a list that names each promoted product only once. */
interface SingleGoods extends DecoGoods {
  /** The product is promoted at several prices. `promotionPrice` is the lowest. */
  _priceFrom: boolean
}

const priceOf = ({ promotionPrice }: DecoGoods) => num(promotionPrice, Infinity)

/** Merges the entries of each promoted product into one, at the place of the first and with the lowest price. */
export function dedupPromotionGoods(list: DecoGoods[]): SingleGoods[] {
  const groups = new Map<string, DecoGoods[]>()
  for (const [index, goods] of list.entries()) {
    const key = goods.isPromotion === true && goods.goodsId ? `goods ${goods.goodsId}` : `place ${index}`
    groups.set(key, [...(groups.get(key) ?? []), goods])
  }
  return [...groups.values()].map(offers => {
    const cheapest = offers.reduce((best, offer) => (priceOf(offer) < priceOf(best) ? offer : best))
    return { ...cheapest, _priceFrom: new Set(offers.map(({ promotionPrice }) => String(promotionPrice))).size > 1 }
  })
}
