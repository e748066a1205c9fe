/*
 * Puts goods into the cart that is stored on the phone, grouped by shop. The stored cart is read,
 * the shop and the product's line are looked up, and a new cart with copies of the changed parts
 * is written back.
 */
import { setStorage } from '@/platform/storage'
import { guestCart } from '@/store'
import type { MallCartLine, MallCartStore } from '@/types'
import { num } from '@/utils/values'

/** A product with the shop that sells it. */
export type MallCartGoods = Omit<MallCartLine, 'cartId' | 'buyNum' | 'isChecked'> &
  Pick<MallCartStore, 'storeId' | 'storeName'>

/** Adds `number` pieces of a product to the cart that the phone keeps for a guest. */
export function addForGuest({ storeId, storeName, ...goods }: MallCartGoods, number: number): void {
  const { storeCartGroupList: stores = [], ...cart } = guestCart() ?? { checkedAll: true, invalidList: [] }
  // Ids are compared as text, so 1 and '1' are the same shop.
  const store = stores.find(known => String(known.storeId) === String(storeId))
  const lines = store?.promotionCartGroupList?.[0]?.cartList ?? []
  const line = lines.find(({ productId }) => String(productId) === String(goods.productId))
  const changed = line
    ? lines.map(known => (known === line ? { ...line, buyNum: num(line.buyNum) + number } : known))
    : [...lines, { ...goods, buyNum: number, isChecked: 1 }]
  // `store` comes after the defaults, so a known shop keeps its own name and `checkedAll`.
  const filled = { storeId, storeName, checkedAll: true, ...store, promotionCartGroupList: [{ cartList: changed }] }
  setStorage('cart_list', {
    ...cart,
    storeCartGroupList: store ? stores.map(known => (known === store ? filled : known)) : [...stores, filled],
  })
}
