import { getCartCount } from '@/api/mallApi'
import { guestLines, rememberMallSession, useMallStore } from '@/store'
import { latest } from '@/utils/latest'
import { num } from '@/utils/values'

const newest = latest()

async function countLines(): Promise<void> {
  const mall = useMallStore()
  const sameSession = rememberMallSession()
  await newest(getCartCount(), ({ state, data }) => {
    if (state === 200 && sameSession()) mall.cartNum = num(data)
  }).catch(() => {})
}

/** Updates the number on the badges of the cart. If the mall sends no number, the last one stays. */
export async function getCartNum(): Promise<number> {
  const mall = useMallStore()
  if (mall.hasLogin) await countLines()
  else mall.cartNum = guestLines()
  return mall.cartNum
}
