import { getCartCount } from '@/api/mallApi'
import { guestLines, rememberMallSession, useMallStore } from '@/store'
import { num } from '@/utils/values'

async function memberLines(): Promise<number | undefined> {
  const sameSession = rememberMallSession()
  try {
    const { state, data } = await getCartCount()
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
