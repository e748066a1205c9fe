/*
 * Shows how long an activity still runs, and stores a chosen activity before jumping to its page.
 */
import { setStorage } from '@/platform/storage'
import { jump, pageUrl } from '@/runtime'
import type { ReferralActivity } from '@/types'
import { num, type Readable } from '@/utils/values'

/** The end of an activity in ms. Some back ends send it in seconds. */
const momentOf = (endtime: Readable) => (num(endtime) < 1e11 ? num(endtime) * 1000 : num(endtime))

export function activityTimeLeft(endtime: Readable): string {
  if (!num(endtime)) return ''
  // An end in the past counts as 0 minutes. 1500 minutes become 1 day, 1 hour and 0 minutes.
  const minutes = Math.max(0, Math.floor((momentOf(endtime) - Date.now()) / 60_000))
  return `距结束还有：${Math.floor(minutes / 1440)}天${Math.floor(minutes / 60) % 24}小时${minutes % 60}分钟`
}

export function openActivity(activity: ReferralActivity): void {
  setStorage('activeObj', activity)
  jump(pageUrl('pagesMember/distribution/activity', { id: activity.id }))
}
