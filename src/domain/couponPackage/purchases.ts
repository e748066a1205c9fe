import { getUserCouponBagOrder } from '@/api/appApi'
import { useRecord } from '@/components/pagedList'
import { onReturn } from '@/runtime'
import { listOf, toldList } from '@/utils/values'

/** The order numbers of the member's purchases of the package `name`. Gives undefined if the answer has no list. */
export const purchasesOf = async (name?: string) =>
  toldList((await getUserCouponBagOrder()).data)?.flatMap(({ bagName, orderno }) => (bagName === name ? [orderno] : []))

/** The packages that the member has claimed or bought. Loads them anew when the member comes back to the page. */
export function usePurchases() {
  const purchases = useRecord(async () => listOf((await getUserCouponBagOrder()).data))
  onReturn(purchases.refresh)
  return purchases
}
