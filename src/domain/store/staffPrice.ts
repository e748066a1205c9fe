import type { AreaStore, StoreGoods } from '@/types'
import { num } from '@/utils/values'

/**
 * The price that the operator's staff pay for one piece. Gives 0 if they pay the usual price, or if the member doesn't
 * belong to the staff (`isInternal` is false).
 */
export const staffPrice = (
  store: Pick<AreaStore, 'internalWalletStaffPrice'>,
  goods: StoreGoods,
  isInternal: boolean,
): number => {
  const price = isInternal && store.internalWalletStaffPrice ? num(goods.internalMemberPrice) : 0
  return price === num(goods.nowPrice) ? 0 : price
}
