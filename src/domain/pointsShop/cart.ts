import { createCart, linesByStore, type CartLine } from '@/domain/cart'
import { actionSheet, toast } from '@/platform/feedback'
import { jump, pageUrl } from '@/runtime'

/** What members have put aside to buy it with points, yuan or both. */
export const pointsCart = createCart('pointsCartInfo', { outlivesLogin: true })

/** Whether the cart takes some pieces more; says what has come of it. */
export function putInCart(line: CartLine): boolean {
  const reason = pointsCart.add(line, line.number)
  toast(reason ?? '已加入购物车')
  return !reason
}

/** Goes on to the checkout of some lines of the cart. Each store gets an order of its own. */
export async function checkOutCart(lines: CartLine[]): Promise<void> {
  const stores = linesByStore(lines).map(([{ store }]) => store)
  const names = stores.map(({ storeName }) => storeName ?? '')
  const index = names.length > 1 ? await actionSheet(names, '请选择自提门店') : 0
  if (index !== undefined) jump(pageUrl('pagesShop/order/confirm', { storeId: stores[index]!.id }))
}
