import { toast } from '@/platform/feedback'
import { jump, pageUrl } from '@/runtime'
import type { Place } from '@/types'

/** Opens a page that shows a place on a map, with a button that opens a navigation app. */
export function openLocation({ lat, lng, name, address }: Partial<Place>): void {
  if (lat && lng) jump(pageUrl('pages/location/open', { lat, lng, name, address }))
  else toast('暂无位置信息')
}
