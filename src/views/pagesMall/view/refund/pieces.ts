import { mallRecord } from '@/api/answers'
import { countRefund, getAfterSaleLine } from '@/api/mallApi'
import { quantityGrid, type QuantityGrid } from '@/domain/mallCart'
import { jump, pageUrl } from '@/runtime'
import type { AfterSaleLine, BuyStep, PiecesToReturn, RefundCount } from '@/types'
import { listOf, num, type Readable } from '@/utils/values'

/** Returning all `bought` pieces is always possible, even if the product is sold in steps that skip this number. */
export function returnGrid(step: BuyStep | undefined, bought: Readable): QuantityGrid {
  const grid = quantityGrid(step ?? {})
  return { ...grid, min: Math.min(grid.min, num(bought)), max: num(bought) }
}

/** Asks how much money the mall gives back for these pieces. */
export async function countPieces(orderSn: string | undefined, pieces: PiecesToReturn[]): Promise<RefundCount> {
  const orderProductInfos = pieces.map(({ orderProductId, currNum }) => `${orderProductId}-${currNum}`).join()
  return mallRecord(await countRefund({ orderSn, orderProductInfos })) ?? {}
}

/** Finds a line of an order by its id. The mall answers with all lines of the same product. */
export async function findLine(orderProductId: string | undefined): Promise<AfterSaleLine | undefined> {
  const lines = listOf(mallRecord(await getAfterSaleLine({ orderProductId })))
  return lines.find(line => String(line.orderProductId) === orderProductId)
}

export const openProduct = ({ productId, goodsId }: Pick<AfterSaleLine, 'productId' | 'goodsId'>): void =>
  jump(pageUrl('pagesMall/view/product/detail', { productId, goodsId }))
