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

/** Hands a route to the list of what lies along it, without the thousands of points of its line. */
export function keepScheme({ policy, distance, duration }: PlannedRoute, id: number, counts: AreaCounts): void {
  const texts = { distance_text: kilometresText(distance), duration_text: durationText(duration) }
  setStorage(KEY, { id, policy, distance, duration, ...texts, ...counts, points: [] })
}

export const keptScheme = (): Partial<AreaCounts> => getStorage<AreaCounts>(KEY) ?? {}
