import { getStoreWaresDetail } from '@/api/lzApi'
import type { CartLine } from '@/domain/cart'
import { handOff } from '@/platform/handOff'
import { pageUrl, push } from '@/runtime'
import type { StoreWares } from '@/types'
import { lookUp } from '@/utils/failures'
import type { Readable } from '@/utils/values'

/** Goods that go straight to the checkout, without the cart. */
export interface Purchase {
  lines: CartLine[]
  /** The id of the flash sale from which the goods come. */
  seckillId?: string | number
}

const handed = handOff<Purchase>('points')

/** The purchase that was last handed to the checkout. Undefined if a page has handed over other data since then. */
export const takePurchase = handed.take

/** Deletes the handed-over purchase once its goods are paid: a reload of the checkout must not offer them again. */
export function dropPurchase(bought: { id?: Readable; payType: number }[]): void {
  const isBought = ({ goods, payType }: CartLine) =>
    bought.some(line => line.id === goods.id && line.payType === payType)
  if (handed.take()?.lines.every(isBought)) handed.put({ lines: [] })
}

/** Loads a store's record of an item, with the store's id and the goods' code, which the points shop doesn't send. */
export async function findWares(goodsId: Readable): Promise<StoreWares> {
  const { data } = await lookUp(() => getStoreWaresDetail({ goodsId }))
  if (!data?.storeId) throw { msg: '商品已下架' }
  return data
}

/** Adds the store and the goods' code to a line. Keeps the prices that the member has seen. */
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
  // The checkout saves the phone number for the pick-up, and uses it again only at the same URL. With the store's id in
  // the URL, it doesn't use the number for an order at another store.
  await push(pageUrl('pagesShop/order/confirm', { source, seckillId, storeId: known[0]?.store.id }))
}
