import type { Position } from '@/types'

const RADIUS = 6371
const radians = (degrees: number) => (degrees * Math.PI) / 180

export function kilometres(from: Position, to: Position): number {
  const half = (a: number, b: number) => Math.sin(radians(a - b) / 2) ** 2
  const haversine =
    half(from.lat, to.lat) + Math.cos(radians(from.lat)) * Math.cos(radians(to.lat)) * half(from.lng, to.lng)
  return 2 * RADIUS * Math.asin(Math.sqrt(haversine))
}

/** The direction of travel in radians, counted from the east against the clock. */
export const heading = (from: Position, to: Position) =>
  Math.atan2(to.lat - from.lat, (to.lng - from.lng) * Math.cos(radians(from.lat)))

export function moved({ lat, lng }: Position, metres: number, direction: number): Position {
  const degrees = metres / 1000 / radians(RADIUS)
  return {
    lat: lat + degrees * Math.sin(direction),
    lng: lng + (degrees * Math.cos(direction)) / Math.cos(radians(lat)),
  }
}

/** The position that a request carries, as numbers or as texts. */
export function positionIn({ lat, lng }: { lat?: unknown; lng?: unknown }): Position | undefined {
  const position = { lat: Number(lat), lng: Number(lng) }
  return position.lat && position.lng ? position : undefined
}

/** A bend on the way from one town to the next, so that a road doesn't look drawn with a ruler. */
export function bend(before: Position, from: Position, to: Position, after: Position): Position[] {
  const length = kilometres(from, to)
  const steps = Math.max(4, Math.round(length / 4))
  const tangent = (a: Position, b: Position) => {
    const scale = length / (kilometres(a, b) || 1)
    return { lat: (b.lat - a.lat) * scale, lng: (b.lng - a.lng) * scale }
  }
  const [leaving, arriving] = [tangent(before, to), tangent(from, after)]
  const sway = 0.014 * Math.sin(length)

  return Array.from({ length: steps }, (_, step) => {
    const t = step / steps
    const [start, end] = [(1 + 2 * t) * (1 - t) ** 2, t * t * (3 - 2 * t)]
    const [out, into] = [t * (1 - t) ** 2, t * t * (t - 1)]
    const aside = sway * Math.sin(Math.PI * t) * Math.sin(Math.PI * t * Math.round(length / 25))
    const along = (axis: 'lat' | 'lng') =>
      start * from[axis] + end * to[axis] + out * leaving[axis] + into * arriving[axis]
    return {
      lat: along('lat') + aside * (to.lng - from.lng),
      lng: along('lng') - aside * (to.lat - from.lat),
    }
  })
}
