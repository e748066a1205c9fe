import { toast } from '@/platform/feedback'
import { jump, pageUrl } from '@/runtime'
import type { Place } from '@/types'

/** Opens a page that shows a place on a map, and from which a navigation app can lead there. */
export function openLocation({ lat, lng, name, address }: Partial<Place>): void {
  if (lat && lng) jump(pageUrl('pages/location/open', { lat, lng, name, address }))
  else toast('暂无位置信息')
}
