import { toast } from '@/platform/feedback'
import { jump, pageUrl } from '@/runtime'
import type { Place } from '@/types'

/** Shows a place on the map, from where a navigation app can take over. */
export function openLocation({ lat, lng, name, address }: Partial<Place>): void {
  if (lat && lng) jump(pageUrl('pages/location/open', { lat, lng, name, address }))
  else toast('暂无位置信息')
}
