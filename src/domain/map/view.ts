import type { Position } from '@/types'

/** What a map is to show: one place at a zoom level, or several places together. */
export type MapTarget = (Position & { zoom: number }) | Position[]

/** A route on the map. */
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

/** The size of a map, and the part of the world that it shows once it has stopped moving. */
export interface MapRest extends Size {
  zoom: number
  /** `left` and `top`: where the map's upper left corner lies on a map of the whole world, in pixels. */
  left: number
  top: number
  /** True after the member has moved the map, until the app sends it somewhere else. */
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

/** The part of the map that something of this size, such as a label, covers when it stands above or below a place. */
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
 * Leaves out each place whose box would overlap the box of an earlier place. Also compares places outside the view:
 * otherwise, places would appear and disappear while the member drags the map.
 */
export function apart<Place>(places: Place[], boxOf: (place: Place) => Box): Place[] {
  const taken: Box[] = []
  return places.filter(place => {
    const box = boxOf(place)
    return !taken.some(other => overlap(box, other)) && taken.push(box)
  })
}

/** The space to keep free below a place, for the lower half of its dot and for the name of the town. */
export const TOWN: Size = { width: 80, height: 30 }
/** The largest size of a label. Both its width and its height depend on the width of the map. */
const labelSize = ({ width }: Size): Size => ({ width: width / 3, height: width * 0.18 })

/** Whether a label on this side of its place leaves the member's position free. */
const isClear = (side: Side, place: Position, frame: MapRest, self?: Position) =>
  !self || !overlap(boxOn(place, frame, labelSize(frame), side), boxOn(self, frame, TOWN, 'below'))

/**
 * The side of a place on which its label stands: above, unless the label would hide the member's position. If it would
 * do so on both sides, the label stands on the side away from the member.
 */
export function labelSide(place: Position, frame: MapRest, self?: Position): Side {
  if (isClear('above', place, frame, self)) return 'above'
  return isClear('below', place, frame, self) || self!.lat > place.lat ? 'below' : 'above'
}

/**
 * Chooses the places that get a label. Labels don't overlap, at most seven fit into the height of the map, and none
 * lies beneath the `covers`, such as buttons over the map.
 */
export function withRoom<Place extends Position>(
  places: Place[],
  frame: MapRest,
  covers: Box[] = [],
  self?: Position,
): Place[] {
  const size = labelSize(frame)
  const room = { width: size.width, height: Math.max(size.height, frame.height / 7) }
  // The first place gets its label even where that hides the member's position.
  const possible = places.filter((place, index) => !index || isClear(labelSide(place, frame, self), place, frame, self))
  const boxOf = (place: Place, space: Size) => boxOn(place, frame, space, labelSide(place, frame, self))
  const spread = (some: Place[]) => apart(some, place => boxOf(place, room))
  const isFree = (place: Place) => !covers.some(cover => overlap(boxOf(place, size), cover))
  // First come the places that would get a label if there were no `covers`. Dragging the map doesn't change which
  // places these are, and so changes few labels.
  return spread([...spread(possible), ...possible].filter(isFree))
}
