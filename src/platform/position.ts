import type { Position } from '@/types'

export type LocationAuthorization = 'authorized' | 'denied' | 'not determined'

const states = { granted: 'authorized', denied: 'denied', prompt: 'not determined' } as const

/** What the last request has shown: some browsers don't tell, or forget what the member allowed. */
let shown: LocationAuthorization = 'not determined'

const look = (timeout?: number): Promise<GeolocationPosition> =>
  new Promise((resolve, reject) => {
    if (!navigator.geolocation) return reject(new Error('currentPosition: fail'))
    navigator.geolocation.getCurrentPosition(
      position => {
        shown = 'authorized'
        resolve(position)
      },
      error => {
        if (error.code === error.PERMISSION_DENIED) shown = 'denied'
        reject(error)
      },
      { timeout },
    )
  })

/** In GCJ-02. */
async function readPosition(found: GeolocationPosition | Promise<GeolocationPosition>): Promise<Position> {
  const [{ coords }, { default: gcoord }] = await Promise.all([found, import('gcoord')])
  const [lng, lat] = gcoord.transform([coords.longitude, coords.latitude], gcoord.WGS84, gcoord.GCJ02)
  return { lat, lng }
}

/** Where the phone is. */
export const currentPosition = ({ timeout }: { timeout?: number } = {}): Promise<Position> =>
  readPosition(look(timeout))

/** Tells of every move of the phone, and when nobody knows where it is, until it is stopped. */
export function watchPosition(tell: (position: Position) => void, fail: () => void): () => void {
  const watch = navigator.geolocation.watchPosition(
    position => void readPosition(position).then(tell, console.error),
    fail,
    { enableHighAccuracy: true },
  )
  return () => navigator.geolocation.clearWatch(watch)
}

export async function locationAuthorization(): Promise<LocationAuthorization> {
  if (!navigator.geolocation || !window.isSecureContext) return 'denied'
  try {
    const { state } = await navigator.permissions.query({ name: 'geolocation' })
    return state === 'prompt' && shown === 'authorized' ? shown : states[state]
  } catch {
    return shown
  }
}

/** Asks the member before a position is looked up. A browser asks at the look-up itself, unless it has been refused. */
export async function requestLocationPermission(): Promise<'authorized' | 'denied' | 'prompt'> {
  const known = await locationAuthorization()
  return known === 'not determined' ? 'prompt' : known
}
