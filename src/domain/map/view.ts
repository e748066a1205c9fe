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

/** What something of that size covers that stands on a place, or hangs below it. */
export function boxOn(
  place: Position,
  { zoom, left, top }: MapRest,
  { width, height }: Size,
  side: 'above' | 'below' = 'above',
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

/** What of the member's own dot a label keeps clear of. */
const DOT: Size = { width: 18, height: 0 }
/** A label is at most a third of the map wide, and that much of its width high. */
const labelSize = ({ width }: Size): Size => ({ width: width / 3, height: width * 0.18 })

/** On which side of its place a label lies: it stands above, unless it would hide the member there. */
export const labelSide = (place: Position, frame: MapRest, self?: Position): 'above' | 'below' =>
  self && overlap(boxOn(place, frame, labelSize(frame)), boxOn(self, frame, DOT)) ? 'below' : 'above'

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
  const spread = (some: Place[]) => apart(some, place => boxOn(place, frame, room, labelSide(place, frame, self)))
  const isFree = (place: Place) => {
    const label = boxOn(place, frame, size, labelSide(place, frame, self))
    return !covers.some(cover => overlap(label, cover))
  }
  // First those that have their labels wherever the map is, so that a drag changes no more names than it must.
  return spread([...spread(places), ...places].filter(isFree))
}
