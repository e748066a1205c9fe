import type { AreaStore, StoreGoods } from '@/types'
import { num } from '@/utils/values'

/** The price that the operator's staff pay for one piece; 0 if they pay the usual price or the member isn't staff. */
export const staffPrice = (
  store: Pick<AreaStore, 'internalWalletStaffPrice'>,
  goods: StoreGoods,
  isInternal: boolean,
): number => {
  const price = isInternal && store.internalWalletStaffPrice ? num(goods.internalMemberPrice) : 0
  return price === num(goods.nowPrice) ? 0 : price
}
