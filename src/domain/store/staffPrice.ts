import type { AreaStore, StoreGoods } from '@/types'
import { num } from '@/utils/values'

/** What a piece costs the operator's staff, or 0 if they pay the usual price. */
export const staffPrice = (
  store: Pick<AreaStore, 'internalWalletStaffPrice'>,
  goods: StoreGoods,
  isInternal: boolean,
): number => {
  const price = isInternal && store.internalWalletStaffPrice ? num(goods.internalMemberPrice) : 0
  return price === num(goods.nowPrice) ? 0 : price
}
