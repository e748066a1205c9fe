import { getRegeo } from '@/platform/mapService'
import { defaultPlace } from '@/settings'
import { useRootStore } from '@/store'
import type { Position, Regeo } from '@/types'

export const defLocation = (): Position => ({ lat: defaultPlace.lat, lng: defaultPlace.lng })

/** The member's position as requests carry it: empty texts while there is none. */
export function currentPair(): { lat: number | ''; lng: number | '' } {
  const { lat, lng } = useRootStore().vuex_location
  return { lat: lat ?? '', lng: lng ?? '' }
}

export interface Place {
  name?: string
  cityName?: string
  result?: Regeo
}

/** Names the place at a position; the home province and city where there is none. */
export async function locationParse(lng?: number, lat?: number): Promise<Place> {
  if (!lng && !lat) return { name: defaultPlace.province, cityName: defaultPlace.city }
  try {
    const [result] = await getRegeo({ location: `${lng},${lat}` })
    if (!result) throw new Error('locationParse: no place')
    return { name: result.name, cityName: result.addressComponent?.city, result }
  } catch (error) {
    console.error(error)
    throw error
  }
}
