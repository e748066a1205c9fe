import type { Located } from './location'
import type { Numeric } from './wire'

/** A chain of stores. The member can look for its stores on the map. */
export interface StoreBrand {
  id?: string | number
  name?: string
  logo?: string
}

/** A store of a brand. */
export interface BrandStore extends Located {
  id?: string | number
  storeName?: string
  serviceAreaPartitionName?: string
  serviceAreaDirection?: string
  distance?: Numeric
  businessStatus?: Numeric
  openType?: Numeric
  openTime?: string
  closeTime?: string
  isOnlineOrder?: boolean
}

/** A service area or a store that the member has found by searching the map. */
export interface MapPoint extends Located {
  id?: string | number
  /** 1 is a service area, any other a store. */
  type?: Numeric
}
