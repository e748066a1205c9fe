import type { AreaStore, StoreGoods } from '@/types'
import { num } from '@/utils/values'

/** What a piece costs the staff, in stores that grant them a price of their own; 0 when they pay what all do. */
export const staffPrice = (
  store: Pick<AreaStore, 'internalWalletStaffPrice'>,
  goods: StoreGoods,
  isInternal: boolean,
): number => {
  const price = isInternal && store.internalWalletStaffPrice ? num(goods.internalMemberPrice) : 0
  return price === num(goods.nowPrice) ? 0 : price
}
