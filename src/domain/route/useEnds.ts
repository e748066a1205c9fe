import { computed, ref } from 'vue'
import { getLocation, isOutdated, memberFix } from '@/domain/location'
import { toast } from '@/platform/feedback'
import type { Place } from '@/types'
import type { RouteRequest } from './request'

const HERE = '我的位置'

/** From where to where. Without a start it is from where the member is. */
export function useEnds(known: RouteRequest = {}) {
  const start = ref(known.start)
  const end = ref(known.end)
  const self = computed((): Place | undefined => {
    const found = memberFix()
    return found && { name: HERE, ...found }
  })

  /** Both ends; nothing, and a word about it, while one is missing. A start that was the member's place goes with them. */
  async function ends(): Promise<Required<RouteRequest> | undefined> {
    const startsHere = !start.value || start.value.name === HERE
    if (end.value && startsHere && (!self.value || isOutdated()))
      await getLocation(true, { userAction: true }).catch(() => {})
    const from = (startsHere && self.value) || start.value
    if (!end.value) toast('请选择你要去的位置')
    else if (!from) toast('请选择你的位置')
    else return { start: from, end: end.value }
    return undefined
  }

  return { start, end, self, ends }
}
