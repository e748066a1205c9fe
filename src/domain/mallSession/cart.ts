import { request } from '@/api/mallClient'
import { getStorage } from '@/platform/storage'
import { rememberMallSession, useMallStore } from '@/store'
import type { MallCart, Numeric } from '@/types'
import { num } from '@/utils/values'

function guestLines(): number {
  const stores = getStorage<MallCart>('cart_list')?.storeCartGroupList ?? []
  const groups = stores.flatMap(store => store.promotionCartGroupList ?? [])
  return groups.flatMap(group => group.cartList ?? []).length
}

async function memberLines(): Promise<number | undefined> {
  const sameSession = rememberMallSession()
  try {
    const { state, data } = await request<Numeric>({ url: 'v3/business/front/cart/cartNum' })
    return state === 200 && sameSession() ? num(data) : undefined
  } catch {
    return undefined
  }
}

/** Counts the cart's lines anew, for the badges; the known count stays when the mall gives none. */
export async function getCartNum(): Promise<number> {
  const mall = useMallStore()
  mall.cartNum = (mall.hasLogin ? await memberLines() : guestLines()) ?? mall.cartNum
  return mall.cartNum
}
