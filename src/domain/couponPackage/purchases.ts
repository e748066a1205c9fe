import { getUserCouponBagOrder } from '@/api/appApi'
import { useRecord } from '@/components/pagedList'
import { pointsName } from '@/domain/configuration'
import { onReturn } from '@/runtime'
import type { PackagePurchase } from '@/types'
import { num } from '@/utils/values'

/** What the member has claimed and bought, anew whenever the page shows. */
export function usePurchases() {
  const purchases = useRecord(async () => (await getUserCouponBagOrder()).data ?? [])
  onReturn(purchases.refresh)
  return purchases
}

/** What was paid. "￥" stands before money only. */
export function paidText({ money, integral }: PackagePurchase): string {
  const points = num(integral) && `${num(integral)}${pointsName()}`
  if (!num(money)) return points || '￥0元'
  return points ? `￥${num(money)}元+${points}` : `￥${num(money)}元`
}
