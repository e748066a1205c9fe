import { mallRecords } from '@/api/answers'
import { getMallGoods } from '@/api/mallApi'
import { usePagedList, type ListOptions } from '@/components/pagedList'
import { hasValue } from '@/utils/values'
import { listedGoods, type ListedGoods } from './goods'

/** The mall's numbers for the ways to sort products. `shops` lists shops instead of products. */
export const goodsSorts = { all: 0, sales: 1, shops: 2, cheapFirst: 3, dearFirst: 4, popular: 5 } as const

interface GoodsQuery {
  sort: number
  keyword?: string
  /** Several ids are separated by commas, as in `brandIds` and `goodsIds`. */
  categoryIds?: string | number
  attributeInfo?: string
  brandIds?: string
  goodsIds?: string
  lowPrice?: string
  highPrice?: string
  storeId?: string | number
  storeInnerLabelId?: string
}

/** Lists the mall's products that match `query`. Empty fields of the query aren't sent. */
export function useGoodsList(query: () => GoodsQuery, options?: ListOptions<ListedGoods>) {
  return usePagedList<ListedGoods>(async ({ page: current, limit: pageSize }) => {
    const set = Object.entries(query()).filter(([, value]) => hasValue(value))
    const found = mallRecords(await getMallGoods({ current, pageSize, ...Object.fromEntries(set) }))
    return { ...found, rows: found.rows.map(listedGoods) }
  }, options)
}
