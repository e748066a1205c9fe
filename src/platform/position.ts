import type { Position } from '@/types'
import { getStorage, setStorage } from './storage'

export type LocationAuthorization = 'authorized' | 'denied' | 'not determined'

const ALLOWED = 'locationAllowed'
const states = { granted: 'authorized', denied: 'denied', prompt: 'not determined' } as const

/** The permission that the last look-up has shown. Some browsers can't be asked for it, or forget it at each start. */
let shown: LocationAuthorization = getStorage(ALLOWED) ? 'authorized' : 'not determined'

function note(permission: LocationAuthorization): void {
  shown = permission
  setStorage(ALLOWED, permission === 'authorized')
}

const look = (timeout?: number): Promise<GeolocationPosition> =>
  new Promise((resolve, reject) => {
    if (!navigator.geolocation) return reject(new Error('currentPosition: fail'))
    navigator.geolocation.getCurrentPosition(
      position => {
        note('authorized')
        resolve(position)
      },
      error => {
        if (error.code === error.PERMISSION_DENIED) note('denied')
        // The time only runs once the member has allowed the look-up.
        if (error.code === error.TIMEOUT) note('authorized')
        reject(error)
      },
      { timeout },
    )
  })

/** Converts a position to GCJ-02, the coordinates of Chinese maps. */
async function readPosition(found: GeolocationPosition | Promise<GeolocationPosition>): Promise<Position> {
  const [{ coords }, { default: gcoord }] = await Promise.all([found, import('gcoord')])
  const [lng, lat] = gcoord.transform([coords.longitude, coords.latitude], gcoord.WGS84, gcoord.GCJ02)
  return { lat, lng }
}

/**
 * The last report of `watchPosition`, while that runs. The phone then reports only moves, and many browsers answer no
 * other look-up before the next one.
 */
let reported: GeolocationPosition | undefined

/** The phone's position in GCJ-02. Rejects when the phone refuses or can't find it. */
export const currentPosition = ({ timeout }: { timeout?: number } = {}): Promise<Position> =>
  readPosition(reported ?? look(timeout))

/** Calls `tell` with each new position, and `fail` when there is none, until the returned function is called. */
export function watchPosition(tell: (position: Position) => void, fail: () => void): () => void {
  const watch = navigator.geolocation.watchPosition(
    position => {
      reported = position
      void readPosition(position).then(tell, console.error)
    },
    () => {
      reported = undefined
      fail()
    },
    { enableHighAccuracy: true },
  )
  return () => {
    reported = undefined
    navigator.geolocation.clearWatch(watch)
  }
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

/** Whether the app may look up the position. `prompt`: the browser will ask the member when the look-up begins. */
export async function requestLocationPermission(): Promise<'authorized' | 'denied' | 'prompt'> {
  const known = await locationAuthorization()
  return known === 'not determined' ? 'prompt' : known
}
