import { getStoreWaresDetail } from '@/api/lzApi'
import type { CartLine } from '@/domain/cart'
import { handOff } from '@/platform/handOff'
import { pageUrl, push } from '@/runtime'
import type { StoreWares } from '@/types'
import { lookUp } from '@/utils/failures'
import type { Readable } from '@/utils/values'

/** What is ordered without having been in the cart. */
export interface Purchase {
  lines: CartLine[]
  /** The flash sale from which it comes. */
  seckillId?: string | number
}

const handed = handOff<Purchase>('points')

/** What was handed to the checkout last; nothing when another page has written there since. */
export const takePurchase = handed.take

/** What has been paid for must not be there again when its checkout is reloaded. */
export function dropPurchase(bought: { id?: Readable; payType: number }[]): void {
  const isBought = ({ goods, payType }: CartLine) =>
    bought.some(line => line.id === goods.id && line.payType === payType)
  if (handed.take()?.lines.every(isBought)) handed.put({ lines: [] })
}

/** A goods as its store sells it. The points shop knows neither that store nor the code of the goods there. */
export async function findWares(goodsId: Readable): Promise<StoreWares> {
  const { data } = await lookUp(() => getStoreWaresDetail({ goodsId }))
  if (!data?.storeId) throw { msg: '商品已下架' }
  return data
}

/** The prices are those that the member has seen. */
async function withStore(line: CartLine): Promise<CartLine> {
  const { storeId, goodsCode, thirdCode } = await findWares(line.goods.id)
  return { ...line, store: { id: storeId }, goods: { ...line.goods, goodsCode, thirdCode } }
}

const [FROM_STORE, FROM_FLASH_SALE] = [3, 4]

export async function openPointsCheckout({ lines, seckillId }: Purchase, mayOpen: () => boolean): Promise<void> {
  const known = await Promise.all(lines.map(withStore))
  if (!mayOpen()) return
  handed.put({ lines: known, seckillId })
  const source = seckillId ? FROM_FLASH_SALE : FROM_STORE
  // The store tells one order from the next, which may be for somebody else to collect.
  await push(pageUrl('pagesShop/order/confirm', { source, seckillId, storeId: known[0]?.store.id }))
}
