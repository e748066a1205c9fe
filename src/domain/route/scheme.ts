import { shallowRef, triggerRef } from 'vue'
import { getStorage, setStorage, type StorageKey } from '@/platform/storage'
import type { ServiceAreaFlag, ServiceAreaRecord } from '@/types'
import { durationText, kilometresText, type PlannedRoute } from './plan'
import { hasFacility } from '@/domain/serviceArea'

/** Changes together with what is kept under it. */
const key = shallowRef<StorageKey>('cache_routeAcquisition')

/** What lies along a route, and how much of it has fuel, charging, gas and batteries to swap. */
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

/** Hands a route to the list of what lies along it, also to one that is open. */
export function keepScheme(...scheme: Parameters<typeof writeScheme>): void {
  setStorage(key.value, writeScheme(...scheme))
  triggerRef(key)
}

export const keptScheme = (): Partial<AreaCounts> => getStorage<AreaCounts>(key.value) ?? {}
