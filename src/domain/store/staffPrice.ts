import type { AreaStore, StoreGoods } from '@/types'
import { num } from '@/utils/values'

/** What a piece costs the operator's staff. Gives 0 if they pay the usual price, and without `isInternal`. */
export const staffPrice = (
  store: Pick<AreaStore, 'internalWalletStaffPrice'>,
  goods: StoreGoods,
  isInternal: boolean,
): number => {
  const price = isInternal && store.internalWalletStaffPrice ? num(goods.internalMemberPrice) : 0
  return price === num(goods.nowPrice) ? 0 : price
}
