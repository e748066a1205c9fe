import type { DecoGoods } from '@/types'
import { num } from '@/utils/values'

/** A goods of a list in which promoted ones stand once. */
interface SingleGoods extends DecoGoods {
  /** It is promoted at other prices too, and shown at the lowest. */
  _priceFrom: boolean
}

const priceOf = ({ promotionPrice }: DecoGoods) => num(promotionPrice, Infinity)

/** Folds the promotions of a goods into one, at the place of the first and at the lowest price. */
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
