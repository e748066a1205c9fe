import { createCart, linesByStore, type CartLine } from '@/domain/cart'
import { actionSheet, toast } from '@/platform/feedback'
import { jump, pageUrl } from '@/runtime'

/** The cart of the points shop, whose goods are paid for with points, yuan or both. */
export const pointsCart = createCart('pointsCartInfo', { outlivesLogin: true })

/** Adds a line's goods to the cart and tells the member so. If the cart refuses them, tells why and gives false. */
export function putInCart(line: CartLine): boolean {
  const reason = pointsCart.add(line, line.number)
  toast(reason ?? '已加入购物车')
  return !reason
}

/**
 * Opens the checkout for all goods in the cart that come from one store, since each store gets its own order. If the
 * `lines` are from several stores, the member chooses the store.
 */
export async function checkOutCart(lines: CartLine[]): Promise<void> {
  const stores = linesByStore(lines).map(([{ store }]) => store)
  const names = stores.map(({ storeName }) => storeName ?? '')
  const index = names.length > 1 ? await actionSheet(names, '请选择自提门店') : 0
  if (index !== undefined) jump(pageUrl('pagesShop/order/confirm', { storeId: stores[index]!.id }))
}
