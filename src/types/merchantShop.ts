import type { Numeric } from './wire'

/** An item of a partner's shop, for points, for yuan or for both. */
export interface ShopCommodity {
  img?: string
  name?: string
  /** A short note. */
  details?: string
  price?: Numeric
  /** The price in points alone. */
  integral?: Numeric
  /** The price in points and yuan together: `integralCash` points plus `cashIntegral` yuan. */
  integralCash?: Numeric
  cashIntegral?: Numeric
}

/** A partner's shop outside the service areas. */
export interface MerchantShop {
  id?: string | number
  logo?: string
  shopName?: string
  score?: Numeric
  /** Metres. */
  distance?: Numeric
  /** How many pieces the shop has sold. */
  number?: Numeric
  lineOfBusinessId?: Numeric
  commodityList?: ShopCommodity[]
}
