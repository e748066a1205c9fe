import { getUserCouponBagOrder } from '@/api/appApi'
import { useRecord } from '@/components/pagedList'
import { onReturn } from '@/runtime'
import { listOf, toldList } from '@/utils/values'

/** The numbers under which the member has bought a package. */
export const purchasesOf = async (name?: string) =>
  toldList((await getUserCouponBagOrder()).data)?.flatMap(({ bagName, orderno }) => (bagName === name ? [orderno] : []))

/** What the member has claimed and bought, anew whenever the page shows. */
export function usePurchases() {
  const purchases = useRecord(async () => listOf((await getUserCouponBagOrder()).data))
  onReturn(purchases.refresh)
  return purchases
}
