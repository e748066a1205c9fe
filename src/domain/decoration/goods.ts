import { mallRecord } from '@/api/answers'
import { getDecoratedTopic } from '@/api/mallApi'
import { dedupPromotionGoods, listedGoods, type ListedGoods } from '@/domain/mallGoods'
import type { DecoGoods, DecoItem } from '@/types'
import { num } from '@/utils/values'
import type { DecoVariant } from './links'
import { isShown, readDecoration } from './read'

const ON_SALE = 3

const isOnSale = ({ state }: DecoGoods) => [0, ON_SALE].includes(num(state))

/**
 * The goods of a section that are on sale; outside the mall's home at the prices of their promotions. `certain` leaves
 * out those that don't say whether they are.
 */
export function goodsOf(info: DecoGoods[] | undefined, variant: DecoVariant, certain = false): ListedGoods[] {
  const list = info ?? []
  if (variant === 'home') return list.filter(isOnSale).map(listedGoods)
  return dedupPromotionGoods(list)
    .filter(goods => isOnSale(goods) && (!certain || num(goods.state) === ON_SALE))
    .map(goods => ({
      ...listedGoods(goods),
      ...(goods.isPromotion && { price: goods.promotionPrice }),
      priceFrom: goods._priceFrom,
    }))
}

/** Reads the goods that the recommendations of a decorated page show, in their order. */
export const readGoods = (items: DecoItem[]): ListedGoods[] =>
  items.flatMap(item => (item.type === 'tuijianshangpin' && isShown(item) ? goodsOf(item.data?.info, 'home') : []))

/** The goods of a decorated topic; rejects when the mall doesn't give it. */
export const fetchDecoSpecialGoods = async (topic: number): Promise<ListedGoods[]> =>
  readGoods(readDecoration(mallRecord(await getDecoratedTopic({ decoId: topic, type: 'topic' }))?.data))
