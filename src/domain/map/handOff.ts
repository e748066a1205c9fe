import { getStorage, removeStorage, setStorage } from '@/platform/storage'
import { jump, pageUrl } from '@/runtime'

const KEY = 'mapSliderType'

/** What another page may ask the map tab to show. */
const types = [8, 5, 4, 3] as const
type Facility = (typeof types)[number]

/** Lets the map tab show only the service areas that have a facility, when it opens. */
export const showFacility = (facility?: Facility | string): void => setStorage(KEY, facility)

/** Opens the map tab with only the service areas that have a facility. */
export function openMapOf(facility: Facility): void {
  showFacility(facility)
  jump(pageUrl('pages/map/appMap'))
}

/** What the map tab has been asked to show since it last looked. */
export function takeFacility(): Facility | undefined {
  const asked = getStorage(KEY)
  removeStorage(KEY)
  return types.find(type => type === Number(asked))
}
