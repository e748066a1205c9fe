import type { Position } from '@/types'

/** What a map is to show: a place, from as near as the zoom says, or several places together. */
export type MapTarget = (Position & { zoom: number }) | Position[]

/** A way on the map. */
export interface MapLine {
  points: Position[]
  chosen?: boolean
}

/** In pixels. */
interface Size {
  width: number
  height: number
}

/** A part of the map's frame, in pixels from its upper left corner. */
export interface Box {
  left: number
  top: number
  right: number
  bottom: number
}

/** How a map of that size rests. */
export interface MapRest extends Size {
  zoom: number
  /** Where its upper left corner lies on a map of the whole world, in pixels. */
  left: number
  top: number
  /** Somebody has moved it since it was last sent somewhere. */
  moved: boolean
}

/** Where a position lies on a map of the whole world, in pixels. */
function pixelOf({ lat, lng }: Position, zoom: number) {
  const world = 256 * 2 ** zoom
  const sine = Math.sin((lat * Math.PI) / 180)
  return {
    x: world * (0.5 + lng / 360),
    y: world * (0.5 - Math.log((1 + sine) / (1 - sine)) / (4 * Math.PI)),
  }
}

export function nearestFirst<Place extends Position>(places: Place[], { lat, lng }: Position): Place[] {
  const narrow = Math.cos((lat * Math.PI) / 180)
  const distance = (place: Position) => Math.hypot((place.lng - lng) * narrow, place.lat - lat)
  return [...places].sort((one, other) => distance(one) - distance(other))
}

type Side = 'above' | 'below'

/** What something of that size covers that stands on a place, or hangs below it. */
export function boxOn(
  place: Position,
  { zoom, left, top }: MapRest,
  { width, height }: Size,
  side: Side = 'above',
): Box {
  const { x, y } = pixelOf(place, zoom)
  const bottom = y - top + (side === 'above' ? 0 : height)
  return { left: x - left - width / 2, right: x - left + width / 2, top: bottom - height, bottom }
}

const overlap = (one: Box, other: Box) =>
  one.left < other.right && other.left < one.right && one.top < other.bottom && other.top < one.bottom

/**
 * The places that cover nothing of those before them. It doesn't matter which part of the world shows, so that nothing
 * comes or goes while the map is dragged.
 */
export function apart<Place>(places: Place[], boxOf: (place: Place) => Box): Place[] {
  const taken: Box[] = []
  return places.filter(place => {
    const box = boxOf(place)
    return !taken.some(other => overlap(box, other)) && taken.push(box)
  })
}

/** Below a place: the lower half of a dot on it, and the name of the town. */
export const TOWN: Size = { width: 80, height: 30 }
/** A label is at most a third of the map wide, and that much of its width high. */
const labelSize = ({ width }: Size): Size => ({ width: width / 3, height: width * 0.18 })

/** Whether a label on that side leaves free where the member is. */
const isClear = (side: Side, place: Position, frame: MapRest, self?: Position) =>
  !self || !overlap(boxOn(place, frame, labelSize(frame), side), boxOn(self, frame, TOWN, 'below'))

/**
 * Labels stand above their places, unless that hides where the member is. So near that both sides do, it is the side away
 * from the member.
 */
export function labelSide(place: Position, frame: MapRest, self?: Position): Side {
  if (isClear('above', place, frame, self)) return 'above'
  return isClear('below', place, frame, self) || self!.lat > place.lat ? 'below' : 'above'
}

/**
 * The places that have room for a label, of which at most seven stand one above the other, and whose label doesn't lie
 * beneath what covers the map.
 */
export function withRoom<Place extends Position>(
  places: Place[],
  frame: MapRest,
  covers: Box[] = [],
  self?: Position,
): Place[] {
  const size = labelSize(frame)
  const room = { width: size.width, height: Math.max(size.height, frame.height / 7) }
  // The first one has its name in any case.
  const possible = places.filter((place, index) => !index || isClear(labelSide(place, frame, self), place, frame, self))
  const boxOf = (place: Place, space: Size) => boxOn(place, frame, space, labelSide(place, frame, self))
  const spread = (some: Place[]) => apart(some, place => boxOf(place, room))
  const isFree = (place: Place) => !covers.some(cover => overlap(boxOf(place, size), cover))
  // First those that have their labels wherever the map is, so that a drag changes no more names than it must.
  return spread([...spread(possible), ...possible].filter(isFree))
}
