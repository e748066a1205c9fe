import { getStorage, setStorage } from '@/platform/storage'
import type { ServiceAreaRecord } from '@/types'
import { durationText, kilometresText, type PlannedRoute } from './plan'
import { hasFacility } from '@/domain/serviceArea'

const KEY = 'cache_routeAcquisition'

/** What lies along a route, and how much of it sells fuel or charges cars. */
export interface AreaCounts {
  serviceAreaList: ServiceAreaRecord[]
  jy_num: number
  cd_num: number
}

export const countAreas = (areas: ServiceAreaRecord[]): AreaCounts => ({
  serviceAreaList: areas,
  jy_num: areas.filter(area => hasFacility(area, 'isOilStation')).length,
  cd_num: areas.filter(area => hasFacility(area, 'isChargeStation')).length,
})

/** A route as other pages read it, without the thousands of points of its line. */
export function writeScheme({ policy, distance, duration }: PlannedRoute, id: number, counts: AreaCounts) {
  const texts = { distance_text: kilometresText(distance), duration_text: durationText(duration) }
  return { id, policy, distance, duration, ...texts, ...counts, points: [] }
}

/** Hands a route to the list of what lies along it. */
export const keepScheme = (...scheme: Parameters<typeof writeScheme>): void => setStorage(KEY, writeScheme(...scheme))

export const keptScheme = (): Partial<AreaCounts> => getStorage<AreaCounts>(KEY) ?? {}
