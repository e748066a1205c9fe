import { setStorage } from '@/platform/storage'
import { jump, pageUrl } from '@/runtime'
import type { ShopCartStore } from '@/types'
import type { FoodOrder } from './order'

/** What the checkout reads when it opens. */
export interface Checkout {
  objData: FoodOrder
  /** The store, whose hours the checkout goes by. */
  storedInfo?: ShopCartStore
}

export const CHECKOUT = 'shopcart_goodsdetail'

export function openCheckout(checkout: Checkout): void {
  setStorage(CHECKOUT, checkout)
  jump(pageUrl('pagesShop/menu/pay', { type: 1 }))
}
