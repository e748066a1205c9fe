import { positionOf } from '@/domain/location'
import type { BrandStore, Located, Position, ServiceAreaRecord } from '@/types'

/** The greatest distance at which a place is still along the route, in degrees of longitude and of latitude. */
const NEAR = 0.01
/** About the width of a motorway, in degrees. Places further to the left can only be reached from the other side. */
const WIDTH = 0.0003
const STRETCH = 64

/** A part of a route, and the rectangle around it: places far outside needn't be compared with each of its points. */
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

/** Whether a place lies beside the line from one point to the next. */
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

/** Where a route comes nearest to a place. */
interface Passing {
  /** How far along the route this is, counted in its points: 2.5 is halfway between the points 2 and 3. */
  at: number
  /** The distance between the place and the route, in degrees of latitude. */
  away: number
  /** The same as `away` if the place is on the left of the route, beside the oncoming traffic. Otherwise 0. */
  left: number
  /** True when the place lies behind the start of the route. */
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

/** Finds where a route comes nearest to a place; nothing if the place isn't along it. */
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
 * The places that a driver on the route can reach, in the order in which they pass them. If there is a place of the
 * same name on each side of the road, gives only the one on the right, or the first if both have the same position.
 */
function placesAlong<Place extends Located>(places: Place[], line: Position[], nameOf: (place: Place) => unknown) {
  // Steps of a route begin with the last point of the step before. Between equal points, there is no left and right.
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
