import type { AreaStore, StoreGoods } from './store'
import type { Numeric } from './wire'

export interface CartGoods extends StoreGoods {
  number?: Numeric
}

/** A store in whose cart the member has put goods. */
export interface ShopCartStore extends Omit<AreaStore, 'goodsList'> {
  serviceAreaName?: string
  serviceAreaCode?: string
  goods?: CartGoods[]
}
