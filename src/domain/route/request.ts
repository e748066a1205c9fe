import { writePlace } from '@/domain/map/lines'
import { positionOf } from '@/domain/location'
import { getStorage, setStorage } from '@/platform/storage'
import type { Located, Place } from '@/types'
import { isRecord } from '@/utils/values'

const KEY = 'navigationInformation'

export interface RouteRequest {
  start?: Place
  end?: Place
}

/**
 * The start or the end of a route, as other pages store it. The coordinates are either fields beside `name`, or they
 * are in `location`: as a text, a pair or a record.
 */
export type End = Located & { name?: string; location?: unknown }

export function readEnd(end?: End): Place | undefined {
  if (!end) return undefined
  const { name = '', location, ...position } = end
  const [lng, lat] = typeof location === 'string' ? location.split(',') : Array.isArray(location) ? location : []
  const found = positionOf({ lng, lat, ...(isRecord(location) && location), ...position } as Located)
  return found ? { name, ...found } : undefined
}

export function writeRequest({ start, end }: Required<RouteRequest>) {
  const { lat: latitude, lng: longitude, name } = start
  return {
    navigationObject: { name: end.name, location: writePlace(end) },
    location: { latitude, longitude, name },
  }
}

/** Stores the start and the end of a route for the page that plans it. */
export const keepRequest = (request: Required<RouteRequest>): void => setStorage(KEY, writeRequest(request))

export function keptRequest(): RouteRequest {
  const kept = getStorage<{ navigationObject?: End; location?: End; start?: End; end?: End }>(KEY) ?? {}
  return { start: readEnd(kept.start ?? kept.location), end: readEnd(kept.end ?? kept.navigationObject) }
}
