import { positionOf } from '@/domain/location'
import type { BrandStore, Located, Position, ServiceAreaRecord } from '@/types'

/** How far beside a way something may lie, in degrees of longitude and of latitude. */
const NEAR = 0.01
/** About the width of a motorway. What lies further to the left is reached from the other side. */
const WIDTH = 0.0003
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

const isSame = (one: Position, other?: Position) => one.lat === other?.lat && one.lng === other.lng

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
  /** How far the place lies from there. */
  away: number
  /** How much of that is to the left, where others drive. */
  left: number
  /** It lies behind the start. */
  isBehind: boolean
}

function passingOf(from: Position, to: Position, { lat, lng }: Position): Passing {
  const narrow = Math.cos((lat * Math.PI) / 180)
  const [x, y] = [(to.lng - from.lng) * narrow, to.lat - from.lat]
  const [east, north] = [(lng - from.lng) * narrow, lat - from.lat]
  const part = (east * x + north * y) / (x ** 2 + y ** 2)
  const at = Math.min(1, Math.max(0, part))
  const away = Math.hypot(east - at * x, north - at * y)
  return { at, away, left: east * y > north * x ? 0 : away, isBehind: part < 0 }
}

/** Nothing for a place that the way doesn't pass. */
function findPassing(place: Position, stretches: Stretch[]): Passing | undefined {
  let nearest: Passing | undefined
  stretches.forEach((stretch, number) => {
    if (!isInside(place, stretch)) return
    stretch.points.slice(1).forEach((to, index) => {
      const from = stretch.points[index]!
      if (!passes(from, to, place)) return
      const passing = passingOf(from, to, place)
      const at = number * STRETCH + index + passing.at
      if (!nearest || passing.away < nearest.away) nearest = { ...passing, at, isBehind: !at && passing.isBehind }
    })
  })
  return nearest
}

/**
 * What lies along a way and can be reached from there, in the order in which it is passed. Of what has the same name on both
 * sides, that on the right of the way counts; where the positions don't tell them apart, the first.
 */
function placesAlong<Place extends Located>(places: Place[], line: Position[], nameOf: (place: Place) => unknown) {
  // Each step of a route begins with the last point of the one before, and no way leads from a point to itself.
  const stretches = stretchesOf(line.filter((point, index) => !isSame(point, line[index - 1])))
  const passed = new Map<unknown, (Passing & { place: Place })[]>()
  for (const place of places) {
    const position = positionOf(place)
    const passing = position && findPassing(position, stretches)
    if (!passing) continue
    const name = nameOf(place)
    passed.set(name, [...(passed.get(name) ?? []), { place, ...passing }])
  }
  return [...passed.values()]
    .filter(sides => sides.length > 1 || sides[0]!.left < WIDTH)
    .map(sides => sides.reduce((best, side) => (side.left < best.left ? side : best)))
    .filter(({ isBehind }) => !isBehind)
    .sort((one, other) => one.at - other.at)
    .map(({ place }) => place)
}

export const storesAlong = (stores: BrandStore[], line: Position[]): BrandStore[] =>
  placesAlong(stores, line, store => store.serviceAreaPartitionName || store)

export const areasAlong = (areas: ServiceAreaRecord[], line: Position[]): ServiceAreaRecord[] =>
  placesAlong(
    areas,
    line,
    area => area.serviceAreaName || area.serviceAreaPartitionName || area.serviceAreaPartitionCode,
  )
