import { computed, ref } from 'vue'
import { findMember, lastSeen } from '@/domain/location'
import { toast } from '@/platform/feedback'
import type { Place, Position } from '@/types'
import type { RouteRequest } from './request'

const HERE = '我的位置'
/** Some hundred metres, in degrees: by less a phone that lies still is wrong at times. */
const STEP = 0.001

const isElsewhere = (one: Position, other: Position) => Math.hypot(one.lat - other.lat, one.lng - other.lng) > STEP

/** From where to where. Without a start it is from where the member is. */
export function useEnds(known: RouteRequest = {}) {
  const start = ref(known.start)
  const end = ref(known.end)
  const self = computed((): Place | undefined => {
    const found = lastSeen()
    return found && { name: HERE, ...found }
  })

  /** Where the way begins, unless that is where the member is. */
  const origin = () => (start.value?.name === HERE ? undefined : start.value)

  async function findSelf(anew?: boolean): Promise<Place | undefined> {
    const found = await findMember(anew)
    return found && { name: HERE, ...found }
  }

  /** Both ends; nothing, and a word about it, while one is missing. A start that was the member's place goes with them. */
  async function ends(): Promise<Required<RouteRequest> | undefined> {
    const to = end.value
    if (!to) return void toast('请选择你要去的位置')
    const from = origin() ?? (await findSelf())
    if (!from) return void toast('当前定位失败')
    return { start: from, end: to }
  }

  /** The same way from where the member has gone on to since; nothing for one who hasn't. */
  async function restOf({ start: from, end: to }: Required<RouteRequest>, anew: boolean) {
    const here = from.name === HERE ? await findSelf(anew) : undefined
    return here && isElsewhere(here, from) ? { start: here, end: to } : undefined
  }

  return { start, end, self, origin, ends, restOf }
}
