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

/** Counts the lines of the mall's cart anew, for its badges. If the mall can't be asked, the last number stays. */
export async function getCartNum(): Promise<number> {
  const mall = useMallStore()
  if (mall.hasLogin) await countLines()
  else mall.cartNum = guestLines()
  return mall.cartNum
}
