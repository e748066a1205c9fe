import { getStorage, removeStorage, setStorage } from '@/platform/storage'
import { jump, pageUrl } from '@/runtime'

const KEY = 'mapSliderType'

export const SHOWERS = 8
export const NURSERY_ROOMS = 5
/** The facilities that other pages may ask the map tab to show. The numbers are their `type` in `sidebarList`. */
const types = [SHOWERS, NURSERY_ROOMS, 4, 3] as const
type Facility = (typeof types)[number]

/** The next time the map tab opens, it shows only the service areas that have this facility. */
export const showFacility = (facility?: Facility | string): void => setStorage(KEY, facility)

/** Opens the map tab, which then shows only the service areas that have this facility. */
export function openMapOf(facility: Facility): void {
  showFacility(facility)
  jump(pageUrl('pages/map/appMap'))
}

/** The facility that another page has asked the map tab to show. Gives it only once. */
export function takeFacility(): Facility | undefined {
  const asked = getStorage(KEY)
  removeStorage(KEY)
  return types.find(type => type === Number(asked))
}
