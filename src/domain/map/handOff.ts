import { getStorage, removeStorage, setStorage } from '@/platform/storage'
import { jump, pageUrl } from '@/runtime'

const KEY = 'mapSliderType'

/** What another page may ask the map tab to show: showers or nursing rooms. */
const types = [8, 5] as const
type Facility = (typeof types)[number]

/** Opens the map tab with only the service areas that have a facility. */
export function openMapOf(facility: Facility): void {
  setStorage(KEY, facility)
  jump(pageUrl('pages/map/appMap'))
}

/** What the map tab has been asked to show since it last looked. */
export function takeFacility(): Facility | undefined {
  const asked = getStorage(KEY)
  removeStorage(KEY)
  return types.find(type => type === Number(asked))
}
