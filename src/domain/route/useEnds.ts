import { computed, ref } from 'vue'
import { findRouteStart, lastSeen } from '@/domain/location'
import { toast } from '@/platform/feedback'
import type { Place, Position } from '@/types'
import type { RouteRequest } from './request'

const HERE = '我的位置'
/** About 100 metres, in degrees. Smaller differences may be mere errors of the phone. */
const STEP = 0.001

const isElsewhere = (one: Position, other: Position) => Math.hypot(one.lat - other.lat, one.lng - other.lng) > STEP

/** The start and the end of a route. Without a start, the route begins at the member's position. */
export function useEnds(known: RouteRequest = {}) {
  const start = ref(known.start)
  const end = ref(known.end)
  const self = computed((): Place | undefined => {
    const found = lastSeen()
    return found && { name: HERE, ...found }
  })

  /** The start of the route; nothing if that is the member's position. */
  const origin = () => (start.value?.name === HERE ? undefined : start.value)

  async function findSelf(anew?: boolean): Promise<Place | undefined> {
    const found = await findRouteStart(anew)
    return found && { name: HERE, ...found }
  }

  /** Gives both ends of the route. If one is missing, tells the member so and gives nothing. */
  async function ends(): Promise<Required<RouteRequest> | undefined> {
    const to = end.value
    if (!to) return void toast('请选择你要去的位置')
    const from = origin() ?? (await findSelf())
    if (!from) return void toast('当前定位失败')
    return { start: from, end: to }
  }

  /**
   * For a route that began at the member's position: gives their present position as the new start, and the same end.
   * Undefined if the route began elsewhere, or if the member hasn't moved since.
   */
  async function restOf({ start: from, end: to }: Required<RouteRequest>, anew: boolean) {
    const here = from.name === HERE ? await findSelf(anew) : undefined
    return here && isElsewhere(here, from) ? { start: here, end: to } : undefined
  }

  return { start, end, self, origin, ends, restOf }
}
