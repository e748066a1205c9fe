import { getUserCouponBagOrder } from '@/api/appApi'
import { useRecord } from '@/components/pagedList'
import { onReturn } from '@/runtime'

/** What the member has claimed and bought, anew whenever the page shows. */
export function usePurchases() {
  const purchases = useRecord(async () => (await getUserCouponBagOrder()).data ?? [])
  onReturn(purchases.refresh)
  return purchases
}
