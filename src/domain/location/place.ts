import { getRegeo } from '@/platform/mapService'
import { defaultPlace } from '@/settings'
import type { Located, Position, Regeo } from '@/types'
import { num } from '@/utils/values'

/** Where something lies; `null` when its coordinates are absent or impossible. */
export function positionOf({ latitude, longitude, lat, lng }: Located): Position | null {
  const position = { lat: num(latitude ?? lat), lng: num(longitude ?? lng) }
  const exists = position.lat && Math.abs(position.lat) <= 90 && position.lng && Math.abs(position.lng) <= 180
  return exists ? position : null
}

export const defLocation = (): Position => ({ lat: defaultPlace.lat, lng: defaultPlace.lng })

export interface Place {
  name?: string
  cityName?: string
  result?: Regeo
}

/** Finds the name and the city of a position. Without a position, gives the home province and the home city. */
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
