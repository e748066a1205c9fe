import { watch } from 'vue'
import type { Rows } from '@/api/answers'
import { usePagedList, useRecord, type ListOptions, type PageRequest } from '@/components/pagedList'
import { onShow, usePage } from '@/runtime'
import { useRootStore } from '@/store'
import { delay } from '@/utils/time'
import { getLocation, hasFix, isOutdated } from './getLocation'

const PATIENCE = 1000

/**
 * The position that requests carry: the member's, or the default position if the app may not look up the member's.
 * `lat` and `lng` are empty texts while no position is known.
 */
export interface MemberPlace {
  lat: number | ''
  lng: number | ''
}

/** For requests that leave out the coordinates while no position is known. */
export const placeSent = ({ lat, lng }: MemberPlace) => ({ lng: lng || undefined, lat: lat || undefined })

let firstLookUp: Promise<unknown> | undefined

function knownPlace(): MemberPlace {
  const { lat, lng } = useRootStore().vuex_location
  return { lat: lat ?? '', lng: lng ?? '' }
}

/**
 * Gives the last known position. If the last look-up hasn't found the member or is old, another one starts in the
 * background. This function waits for it only the first time, and for a second at most.
 */
export async function findMemberPlace(): Promise<MemberPlace> {
  if (!hasFix() || isOutdated()) {
    const found = getLocation(true).catch(() => undefined)
    firstLookUp ??= Promise.race([found, delay(PATIENCE)])
    await firstLookUp
  }
  return knownPlace()
}

const text = ({ lat, lng }: MemberPlace) => `${lat},${lng}`

/**
 * Gives a function that finds the member's position for a request. When the member has moved since that request, calls
 * `repeat` to send it again, as soon as the page is in view and `isReady` gives true.
 */
function useMemberPlace(repeat: () => Promise<void>, isReady = () => true) {
  const page = usePage()
  let asked: string | undefined

  onShow(findMemberPlace)
  watch([() => text(knownPlace()), isReady, () => page.state.visible], ([here, ready, visible]) => {
    if (visible && ready && asked !== undefined && asked !== here) void repeat()
  })

  return async () => {
    const place = await findMemberPlace()
    asked = text(place)
    return place
  }
}

export interface NearbyListOptions<T> extends ListOptions<T> {
  /** Whether the list is scrolled to its top. Needed only where it scrolls by itself and not with the page. */
  atTop?: () => boolean
}

/**
 * A list of what is around the member. When the member has moved, it loads anew, but only while it is scrolled to its
 * top: further down, its rows would change places under the finger.
 */
export function useNearbyList<T>(
  load: (request: PageRequest & MemberPlace) => Promise<Rows<T>>,
  options: NearbyListOptions<T> = {},
) {
  const page = usePage()
  const { active = () => true, atTop = () => page.scrollTop < 1 } = options
  const locate = useMemberPlace(
    () => list.refreshTop(),
    () => active() && atTop(),
  )
  let place: MemberPlace = { lat: '', lng: '' }

  const list = usePagedList<T>(async request => {
    if (request.page === 1) {
      const former = text(place)
      place = await locate()
      // Page 2 and the pages after it still show distances from the former position, so they must load anew, too.
      if (text(place) !== former) list.expire()
    }
    return load({ ...place, ...request })
  }, options)
  return list
}

/** A record with a distance from the member. When the member has moved and `isReady` gives true, it loads anew. */
export function useNearbyRecord<T>(load: (place: MemberPlace) => Promise<T | undefined>, isReady?: () => boolean) {
  const locate = useMemberPlace(() => record.refresh(), isReady)
  const record = useRecord(async () => load(await locate()))
  return record
}
