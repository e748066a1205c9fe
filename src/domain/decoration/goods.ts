import { mallRecord } from '@/api/answers'
import { getDecoratedTopic } from '@/api/mallApi'
import { dedupPromotionGoods, listedGoods, type ListedGoods } from '@/domain/mallGoods'
import type { DecoGoods, DecoItem } from '@/types'
import { num } from '@/utils/values'
import { isShown, readDecoration } from './read'

const ON_SALE = 3

const isOnSale = ({ state }: DecoGoods) => [0, ON_SALE].includes(num(state))

/** The goods of a section that are on sale. */
export const goodsOf = (info?: DecoGoods[]): ListedGoods[] => (info ?? []).filter(isOnSale).map(listedGoods)

/**
 * Like `goodsOf`, but lists each promoted product only once, at its lowest promotion price. `certain` leaves out goods
 * whose record doesn't say whether they are on sale.
 */
export const promotedGoodsOf = (info?: DecoGoods[], certain = false): ListedGoods[] =>
  dedupPromotionGoods(info ?? [])
    .filter(goods => isOnSale(goods) && (!certain || num(goods.state) === ON_SALE))
    .map(goods => {
      const { price, ...listed } = listedGoods(goods)
      const promoted = goods.isPromotion ? goods.promotionPrice : undefined
      return { ...listed, price: promoted ?? price, priceFrom: goods._priceFrom }
    })

/** Gives the goods on sale that an operator recommends on a page, in the order in which the page shows them. */
export const readGoods = (items: DecoItem[]): ListedGoods[] =>
  items.flatMap(item => (item.type === 'tuijianshangpin' && isShown(item) ? goodsOf(item.data?.info) : []))

/** Loads the goods that an operator recommends on the page of a topic. Rejects if the page can't be loaded. */
export const fetchDecoSpecialGoods = async (topic: number): Promise<ListedGoods[]> =>
  readGoods(readDecoration(mallRecord(await getDecoratedTopic({ decoId: topic, type: 'topic' }))?.data))
