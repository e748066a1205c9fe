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

/** One of the two ends as other pages have written it: the position beside the name, or as text, pair or record. */
type End = Located & { name?: string; location?: unknown }

function readEnd(end?: End): Place | undefined {
  if (!end) return undefined
  const { name = '', location, ...position } = end
  const [lng, lat] = typeof location === 'string' ? location.split(',') : Array.isArray(location) ? location : []
  const found = positionOf({ lng, lat, ...(isRecord(location) && location), ...position } as Located)
  return found ? { name, ...found } : undefined
}

/** Hands a request to the page that plans it. */
export function keepRequest({ start, end }: Required<RouteRequest>): void {
  const { lat: latitude, lng: longitude, name } = start
  setStorage(KEY, {
    navigationObject: { name: end.name, location: writePlace(end) },
    location: { latitude, longitude, name },
  })
}

export function keptRequest(): RouteRequest {
  const kept = getStorage<{ navigationObject?: End; location?: End; start?: End; end?: End }>(KEY) ?? {}
  return { start: readEnd(kept.start ?? kept.location), end: readEnd(kept.end ?? kept.navigationObject) }
}
