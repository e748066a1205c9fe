import type { AreaStore } from '@/types'
import { textOf } from '@/utils/values'

/** Where a store lies: its part of the service area, and the carriageway. */
export function placeOf({ serviceAreaChildName = '', serviceAreaDirection = '' }: AreaStore = {}): string {
  const place = serviceAreaChildName + serviceAreaDirection
  return place && `${textOf(place).replace(/方向$/, '')}方向`
}
