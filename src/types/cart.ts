import type { AreaStore, StoreGoods } from './store'
import type { Numeric } from './wire'

export interface CartGoods extends StoreGoods {
  number?: Numeric
}

/** A store, with the goods from it that are in the member's cart. */
export interface ShopCartStore extends Omit<AreaStore, 'goodsList'> {
  serviceAreaName?: string
  serviceAreaCode?: string
  goods?: CartGoods[]
}
