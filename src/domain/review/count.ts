import { getOrderCommentCountApi } from '@/api/lzApi'
import { num } from '@/utils/values'

/** How many reviews a store has. */
export const countReviews = async (storeId?: string | number) =>
  num((await getOrderCommentCountApi({ storeId })).data?.count)
