import { getCouponTotal } from '@/api/appApi'
import { listOf, num } from '@/utils/values'

/** How many coupons the member has ever got, also those that are used or have expired. */
export async function countCoupons(): Promise<number> {
  const { data } = await getCouponTotal({ status: '1', pattern: '' })
  return listOf(data?.total).reduce((sum, { number }) => sum + num(number), 0)
}
