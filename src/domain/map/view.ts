import type { Position } from '@/types'

/** What a map is to show: a place, from as near as the zoom says, or several places together. */
export type MapTarget = (Position & { zoom: number }) | Position[]

/** A way on the map. */
export interface MapLine {
  points: Position[]
  chosen?: boolean
}

/** How far a map is zoomed in, and its size in pixels. */
interface MapFrame {
  zoom: number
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

/** How a map rests. */
export interface MapRest extends MapFrame {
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

/**
 * The places that keep a distance in pixels from those before them. It doesn't matter which part of the world shows, so
 * that nothing comes or goes while the map is dragged.
 */
export function apart<Place extends Position>(places: Place[], { zoom, width, height }: MapFrame): Place[] {
  const taken: ReturnType<typeof pixelOf>[] = []
  return places.filter(place => {
    const { x, y } = pixelOf(place, zoom)
    if (taken.some(other => Math.abs(other.x - x) < width && Math.abs(other.y - y) < height)) return false
    return taken.push({ x, y })
  })
}

/** What something of that size covers that stands on a place. */
export function boxOn(place: Position, { zoom, left, top }: MapRest, width: number, height: number): Box {
  const { x, y } = pixelOf(place, zoom)
  return { left: x - left - width / 2, right: x - left + width / 2, top: y - top - height, bottom: y - top }
}

const overlap = (one: Box, other: Box) =>
  one.left < other.right && other.left < one.right && one.top < other.bottom && other.top < one.bottom

/** How large a label is at most, by the width of the map. */
const LABEL = { width: 1 / 3, height: 0.18 }

/**
 * The places that have room for a label, of which at most seven stand one above the other, and whose label doesn't lie
 * beneath what covers the map.
 */
export function withRoom<Place extends Position>(places: Place[], frame: MapRest, covers: Box[] = []): Place[] {
  const [width, height] = [frame.width * LABEL.width, frame.width * LABEL.height]
  const room = { zoom: frame.zoom, width, height: Math.max(height, frame.height / 7) }
  const isFree = (place: Place) => {
    const label = boxOn(place, frame, width, height)
    return !covers.some(cover => overlap(label, cover))
  }
  // First those that have their labels wherever the map is, so that a drag changes no more names than it must.
  return apart([...apart(places, room), ...places].filter(isFree), room)
}
