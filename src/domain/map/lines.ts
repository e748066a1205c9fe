import type { Position } from '@/types'

/** Reads the places that the map service sends as one text, such as "87.61,43.82;87.62,43.83" (longitude first). */
export const readLine = (line: string): Position[] =>
  line.split(';').map(place => {
    const [lng = 0, lat = 0] = place.split(',').map(Number)
    return { lat, lng }
  })

export const writePlace = ({ lat, lng }: Position): string => `${lng},${lat}`
