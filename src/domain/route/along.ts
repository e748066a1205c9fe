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

/** Where a way comes nearest to a place beside it. */
interface Passing {
  /** The number of the point before, with the part of the way to the next one. */
  at: number
  /** How far the place lies to the right; below nothing, to the left. */
  right: number
}

function passingOf(from: Position, to: Position, { lat, lng }: Position): Passing {
  const narrow = Math.cos((lat * Math.PI) / 180)
  const [x, y] = [(to.lng - from.lng) * narrow, to.lat - from.lat]
  const [east, north] = [(lng - from.lng) * narrow, lat - from.lat]
  const length = Math.hypot(x, y) || 1
  return {
    at: Math.min(1, Math.max(0, (east * x + north * y) / length ** 2)),
    right: (east * y - north * x) / length,
  }
}

/** Nothing for a place that the way doesn't pass. */
function findPassing(place: Position, stretches: Stretch[]): Passing | undefined {
  let nearest: Passing | undefined
  stretches.forEach((stretch, number) => {
    if (!isInside(place, stretch)) return
    stretch.points.slice(1).forEach((to, index) => {
      const from = stretch.points[index]!
      if (!passes(from, to, place)) return
      const { at, right } = passingOf(from, to, place)
      if (!nearest || Math.abs(right) < Math.abs(nearest.right)) nearest = { at: number * STRETCH + index + at, right }
    })
  })
  return nearest
}

export function storesAlong(stores: BrandStore[], line: Position[]): BrandStore[] {
  const stretches = stretchesOf(line)
  return stores.filter(store => {
    const place = positionOf(store)
    return place && findPassing(place, stretches)
  })
}

/**
 * The service areas along a way, in the order in which it passes them. Of the two sides of one, the one on the right of
 * the way counts; where the positions don't tell them apart, the first.
 */
export function areasAlong(areas: ServiceAreaRecord[], line: Position[]): ServiceAreaRecord[] {
  const stretches = stretchesOf(line)
  const passed = new Map<string | undefined, Passing & { area: ServiceAreaRecord }>()
  for (const area of areas) {
    const place = positionOf(area)
    const passing = place && findPassing(place, stretches)
    if (!passing) continue
    const name = area.serviceAreaName || area.serviceAreaPartitionName || area.serviceAreaPartitionCode
    const known = passed.get(name)
    if (!known || (known.right <= 0 && passing.right > 0)) passed.set(name, { area, ...passing })
  }
  return [...passed.values()].sort((one, other) => one.at - other.at).map(({ area }) => area)
}
