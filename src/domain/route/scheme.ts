import { shallowRef, triggerRef } from 'vue'
import { getStorage, setStorage, type StorageKey } from '@/platform/storage'
import type { ServiceAreaFlag, ServiceAreaRecord } from '@/types'
import { durationText, kilometresText, type PlannedRoute } from './plan'
import { hasFacility } from '@/domain/serviceArea'

/** The storage key of the chosen route. It is a ref, so that pages that call `keptScheme` update with the route. */
const key = shallowRef<StorageKey>('cache_routeAcquisition')

/** The service areas along a route. `jy`, `cd`, `jq`, `hd`: how many have fuel, charging, gas or battery swaps. */
export interface AreaCounts {
  serviceAreaList: ServiceAreaRecord[]
  jy_num: number
  cd_num: number
  jq_num: number
  hd_num: number
}

export function countAreas(areas: ServiceAreaRecord[]): AreaCounts {
  const count = (flag: ServiceAreaFlag) => areas.filter(area => hasFacility(area, flag)).length
  return {
    serviceAreaList: areas,
    jy_num: count('isOilStation'),
    cd_num: count('isChargeStation'),
    jq_num: count('isGasStation'),
    hd_num: count('isBarterStation'),
  }
}

/** A route as other pages read it, without the thousands of points of its line. */
export function writeScheme({ policy, distance, duration }: PlannedRoute, id: number, counts: AreaCounts) {
  const texts = { distance_text: Number(kilometresText(distance)), duration_text: durationText(duration) }
  return { id, policy, distance, duration, ...texts, ...counts, points: [] }
}

/** Stores a route for the page that lists the service areas along it. If that page is already open, it updates. */
export function keepScheme(...scheme: Parameters<typeof writeScheme>): void {
  setStorage(key.value, writeScheme(...scheme))
  triggerRef(key)
}

export const keptScheme = (): Partial<AreaCounts> => getStorage<AreaCounts>(key.value) ?? {}
