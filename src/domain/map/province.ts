import { getDistrict } from '@/platform/mapService'
import { defaultPlace } from '@/settings'
import type { Position } from '@/types'

/** Places as the map service writes them: longitude, a comma, latitude, with ";" between them. */
const readLine = (line: string): Position[] =>
  line.split(';').map(place => {
    const [lng = 0, lat = 0] = place.split(',').map(Number)
    return { lat, lng }
  })

/** The rings around the home province. */
export async function findProvince(): Promise<Position[][]> {
  const { boundaries = [] } = await getDistrict({ name: defaultPlace.province })
  return boundaries.map(readLine)
}
