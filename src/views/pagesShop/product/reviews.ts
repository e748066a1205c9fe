import { getOrderGoodsCommentCountApi, getOrderGoodsCommentLabelApi } from '@/api/lzApi'
import { listOf, num } from '@/utils/values'

export interface ReviewedGoods {
  storeId?: string | number
  goodsId?: string | number
}

/** How many buyers have reviewed an item, how many percent of them like it, and how often they chose each label. */
export async function findReviewSummary(goods: ReviewedGoods) {
  const [{ data: summary }, { data: labels }] = await Promise.all([
    getOrderGoodsCommentCountApi(goods),
    getOrderGoodsCommentLabelApi(goods),
  ])
  return {
    count: num(summary?.count),
    goodRatio: num(summary?.goodRatio, 100),
    labels: listOf(labels).map(({ label, count }) => `${label ?? '-'}(${num(count)})`),
  }
}
