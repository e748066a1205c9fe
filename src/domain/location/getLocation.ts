import { shallowRef } from 'vue'
import { currentPosition, locationAuthorization, requestLocationPermission } from '@/platform/position'
import { setStore, useRootStore } from '@/store'
import type { LocationRecord, Position } from '@/types'
import { toFixed } from '@/utils/money'
import { num, type Readable } from '@/utils/values'
import { defLocation } from './place'
import { isInSight, lastSeen, seeMember, unseenFor } from './sighting'

interface LocationOptions {
  /** How long the look-up may take, in milliseconds. */
  duration?: number
  /** The member has asked for their position: the phone may ask them for the permission. */
  userAction?: boolean
  /** Asks the phone for the permission first. */
  requestSystem?: boolean
}

const LIMIT = 5000
const FRESH = 3 * 60_000

let running: Promise<LocationRecord> | undefined
let lookups = 0
let lastWritten = 0
let lookedUpAt = -Infinity

/** Whether the last look-up found the member. If not, `vuex_location` has an earlier position, the default or none. */
export function hasFix(): boolean {
  const { posi, source } = useRootStore().vuex_location
  return posi === 'ok' && source !== 'default'
}

const lastFix = shallowRef<Position>()
const toldFix = shallowRef<Position>()

/**
 * The position at which the phone last found the member. Maps show it, and pages show distances only while it is known.
 * It outlasts a failed look-up, as in a tunnel, but not a withdrawn permission.
 */
export const memberFix = (): Position | undefined => lastFix.value ?? toldFix.value

/** For maps that run inside another app: sets the position that the other app has found for the member. */
export const tellFix = (position?: Position): void => void (toldFix.value = position)

/** Whether the last look-up, successful or not, is more than three minutes old: the member may have moved since. */
export const isOutdated = (): boolean => Date.now() - lookedUpAt > FRESH

async function mayLookUp({ userAction, requestSystem }: LocationOptions): Promise<boolean> {
  const authorization = await locationAuthorization()
  if (authorization === 'authorized') return true
  if (requestSystem) return (await requestLocationPermission()) !== 'denied'
  return !!userAction && authorization !== 'denied'
}

async function locate(options: LocationOptions): Promise<LocationRecord> {
  if (!(await mayLookUp(options))) return { ...defLocation(), posi: 'ok', msg: '未授权，使用默认位置' }
  try {
    return { ...(await currentPosition()), posi: 'ok', source: 'gps', msg: '获取定位成功' }
  } catch {
    return { posi: 'err', msg: '获取定位失败' }
  }
}

/**
 * Looks up the position and stores it. Rejects when the look-up fails or takes too long. A position that comes too late
 * is still stored, unless a newer look-up has ended meanwhile.
 */
function updateLocation(options: LocationOptions): Promise<LocationRecord> {
  const limit = options.duration || LIMIT
  const lookup = ++lookups
  return new Promise((resolve, reject) => {
    const finish = (found: LocationRecord) => {
      clearTimeout(timer)
      if (lookup < lastWritten) return
      lastWritten = lookup
      lookedUpAt = Date.now()
      const record: LocationRecord = { source: 'default', errmsg: '', ...found }
      // A look-up finds no city, and a failed look-up no position either. The last known city and position are kept.
      const { lat, lng } = useRootStore().vuex_location
      const { cityName } = useRootStore().vuex_home_location
      const known = { lat, lng, ...record }
      setStore('vuex_location', known)
      setStore('vuex_home_location', { cityName, ...known })
      if (record.posi !== 'ok') return reject(record)
      lastFix.value = hasFix() && known.lat && known.lng ? { lat: known.lat, lng: known.lng } : undefined
      seeMember(lastFix.value)
      resolve(record)
    }
    const timer = setTimeout(() => finish({ posi: 'err', msg: `获取位置信息超时${limit}` }), limit)
    void locate(options).then(finish)
  })
}

/**
 * Gives the member's position, or the default position if the app may not look it up. If the last look-up has found the
 * member, gives that position again, unless `force` is set. Rejects if the look-up fails. Calls during a look-up share
 * its outcome.
 */
export async function getLocation(force = false, options: LocationOptions = {}): Promise<LocationRecord> {
  const known = useRootStore().vuex_location
  if (!force && hasFix() && (await locationAuthorization()) === 'authorized') return known
  running ??= updateLocation(options).finally(() => (running = undefined))
  return running
}

/**
 * Gives the member's position as the start of a route. Looks it up if `anew` is set or the known one is over three
 * minutes old. Gives nothing if the phone hasn't found the member for ten minutes.
 */
export async function findRouteStart(anew = false): Promise<Position | undefined> {
  if (anew || unseenFor() > FRESH) await getLocation(true, { userAction: true }).catch(() => {})
  return isInSight() ? lastSeen() : undefined
}

/** If the member's position isn't known, back ends measure from the city's centre. Such a distance isn't shown. */
export const distanceText = (kilometres: Readable, lead = ''): string =>
  num(kilometres) && memberFix() ? `${lead}${toFixed(kilometres)}km` : '距离未知'
