import { shallowRef } from 'vue'
import { currentPosition, locationAuthorization, requestLocationPermission } from '@/platform/position'
import { setStore, useRootStore } from '@/store'
import type { LocationRecord, Position } from '@/types'
import { toFixed } from '@/utils/money'
import { num, type Readable } from '@/utils/values'
import { defLocation } from './place'
import { isInSight, lastSeen, seeMember, unseenFor } from './sighting'

interface LocationOptions {
  /** The limit of the look-up in milliseconds. */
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

/** Whether the phone knows where the member is. Otherwise there is the place known before, the default one or none. */
export function hasFix(): boolean {
  const { posi, source } = useRootStore().vuex_location
  return posi === 'ok' && source !== 'default'
}

const lastFix = shallowRef<Position>()
const toldFix = shallowRef<Position>()

/**
 * Where the phone has last found the member, for the maps that show it. A look-up that fails, as in a tunnel, doesn't
 * take it away.
 */
export const memberFix = (): Position | undefined => lastFix.value ?? toldFix.value

/** For pages in another shell, which knows where the member is. */
export const tellFix = (position?: Position): void => void (toldFix.value = position)

/** Whether the member may be elsewhere by now: it is a while since the phone told where it is, or that it doesn't know. */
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

/** An answer that comes after the time was up still counts, unless a later look-up has ended since. */
function lookUp(options: LocationOptions): Promise<LocationRecord> {
  const limit = options.duration || LIMIT
  const lookup = ++lookups
  return new Promise((resolve, reject) => {
    const finish = (found: LocationRecord) => {
      clearTimeout(timer)
      if (lookup < lastWritten) return
      lastWritten = lookup
      lookedUpAt = Date.now()
      const record: LocationRecord = { source: 'default', errmsg: '', ...found }
      // The place and the city found last stay until others are found.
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
 * The member's position. An earlier fix is used again unless `force` is set; without permission it is the default
 * position. Rejects with the record of a failed look-up. Calls during a look-up share its outcome.
 */
export async function getLocation(force = false, options: LocationOptions = {}): Promise<LocationRecord> {
  const known = useRootStore().vuex_location
  if (!force && hasFix() && (await locationAuthorization()) === 'authorized') return known
  running ??= lookUp(options).finally(() => (running = undefined))
  return running
}

/**
 * Where the member sets out from, looked up `anew` or as it has been known for a moment. Nothing once the phone hasn't
 * known that for a while.
 */
export async function findMember(anew = false): Promise<Position | undefined> {
  if (anew || unseenFor() > FRESH) await getLocation(true, { userAction: true }).catch(() => {})
  return isInSight() ? lastSeen() : undefined
}

/** How far away something is. Without the member's place, back ends count from the centre of the city. */
export const distanceText = (kilometres: Readable, lead = ''): string =>
  num(kilometres) && memberFix() ? `${lead}${toFixed(kilometres)}km` : '距离未知'
