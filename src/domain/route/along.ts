import { positionOf } from '@/domain/location'
import type { BrandStore, Position, ServiceAreaRecord } from '@/types'

/** How far beside a way something may lie, in degrees of longitude and of latitude. */
const NEAR = 0.01
const STRETCH = 64

/** A part of a way, with the box around it: a place outside isn't measured against its points. */
interface Stretch {
  points: Position[]
  least: Position
  most: Position
}

const extreme = (points: Position[], choose: (...values: number[]) => number): Position => ({
  lat: choose(...points.map(({ lat }) => lat)),
  lng: choose(...points.map(({ lng }) => lng)),
})

const stretchesOf = (line: Position[]): Stretch[] =>
  Array.from({ length: Math.ceil((line.length - 1) / STRETCH) }, (_, index) => {
    const points = line.slice(index * STRETCH, (index + 1) * STRETCH + 1)
    return { points, least: extreme(points, Math.min), most: extreme(points, Math.max) }
  })

const isInside = ({ lat, lng }: Position, { least, most }: Stretch) =>
  lat >= least.lat - NEAR && lat <= most.lat + NEAR && lng >= least.lng - NEAR && lng <= most.lng + NEAR

/** Whether a place lies beside the way from one point to the next. */
function passes(from: Position, to: Position, place: Position): boolean {
  let [start, end] = [0, 1]
  for (const axis of ['lat', 'lng'] as const) {
    const [step, gap] = [to[axis] - from[axis], place[axis] - from[axis]]
    if (!step && Math.abs(gap) > NEAR) return false
    if (!step) continue
    const [one, other] = [(gap - NEAR) / step, (gap + NEAR) / step]
    start = Math.max(start, Math.min(one, other))
    end = Math.min(end, Math.max(one, other))
  }
  return start <= end
}

/** How far a place lies to the right of the way; below nothing, to its left. */
function rightOf(from: Position, to: Position, { lat, lng }: Position): number {
  const narrow = Math.cos((lat * Math.PI) / 180)
  const [x, y] = [(to.lng - from.lng) * narrow, to.lat - from.lat]
  return ((lng - from.lng) * narrow * y - (lat - from.lat) * x) / (Math.hypot(x, y) || 1)
}

/** On which side a way passes a place, as above where it comes nearest; nothing for a place that it doesn't pass. */
function sideOf(place: Position, stretches: Stretch[]): number | undefined {
  let side: number | undefined
  for (const stretch of stretches) {
    if (!isInside(place, stretch)) continue
    stretch.points.slice(1).forEach((to, index) => {
      const from = stretch.points[index]!
      if (!passes(from, to, place)) return
      const distance = rightOf(from, to, place)
      if (side === undefined || Math.abs(distance) < Math.abs(side)) side = distance
    })
  }
  return side
}

export function storesAlong(stores: BrandStore[], line: Position[]): BrandStore[] {
  const stretches = stretchesOf(line)
  return stores.filter(store => {
    const place = positionOf(store)
    return place && sideOf(place, stretches) !== undefined
  })
}

/**
 * The service areas along a way, in the order of the list. Of the two sides of one, the one on the right of the way
 * counts; where the positions don't tell them apart, the first.
 */
export function areasAlong(areas: ServiceAreaRecord[], line: Position[]): ServiceAreaRecord[] {
  const stretches = stretchesOf(line)
  const passed = new Map<string | undefined, { area: ServiceAreaRecord; side: number }>()
  for (const area of areas) {
    const place = positionOf(area)
    const side = place && sideOf(place, stretches)
    if (side === null || side === undefined) continue
    const name = area.serviceAreaName || area.serviceAreaPartitionName || area.serviceAreaPartitionCode
    const known = passed.get(name)
    if (!known || (known.side <= 0 && side > 0)) passed.set(name, { area, side })
  }
  return [...passed.values()].map(({ area }) => area)
}
