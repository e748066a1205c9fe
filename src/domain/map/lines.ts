import type { Position } from '@/types'

/** Places as the map service writes them: longitude, a comma, latitude, with ";" between them. */
export const readLine = (line: string): Position[] =>
  line.split(';').map(place => {
    const [lng = 0, lat = 0] = place.split(',').map(Number)
    return { lat, lng }
  })

export const writePlace = ({ lat, lng }: Position): string => `${lng},${lat}`
