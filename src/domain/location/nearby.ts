import { watch } from 'vue'
import type { Rows } from '@/api/answers'
import { usePagedList, useRecord, type ListOptions, type PageRequest } from '@/components/pagedList'
import { onShow, usePage } from '@/runtime'
import { useRootStore } from '@/store'
import { delay } from '@/utils/time'
import { getLocation, hasFix, isOutdated } from './getLocation'

const PATIENCE = 1000

/** A position as requests carry it: empty texts while there is none. */
export interface MemberPlace {
  lat: number | ''
  lng: number | ''
}

let firstLookUp: Promise<unknown> | undefined

function knownPlace(): MemberPlace {
  const { lat, lng } = useRootStore().vuex_location
  return { lat: lat ?? '', lng: lng ?? '' }
}

/**
 * Where the member is, as far as it is known. A fix that has failed or grown old is looked up anew meanwhile; only the
 * first one of a start is waited for, and not for long.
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

/** Gives the place for a request, and repeats the request once the member is found elsewhere and the page shows. */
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
  /** For a list that scrolls by itself. */
  atTop?: () => boolean
}

/** A list of what is around the member. It is ordered anew only while it rests at its top, not under the finger. */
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
      // All pages are counted from the same place.
      if (text(place) !== former) list.expire()
    }
    return load({ ...place, ...request })
  }, options)
  return list
}

/** A record that tells how far away something is. Until it is `isReady`, it isn't asked for again from elsewhere. */
export function useNearbyRecord<T>(load: (place: MemberPlace) => Promise<T | undefined>, isReady?: () => boolean) {
  const locate = useMemberPlace(() => record.refresh(), isReady)
  const record = useRecord(async () => load(await locate()))
  return record
}
