import { areasAlong } from './along'
import { planRoutes } from './plan'
import { keepRequest, keptRequest } from './request'
import { countAreas, keepScheme, keptScheme } from './scheme'
import { useEnds } from './useEnds'

/** Plans the rest of the stored route anew, and removes the service areas that the member has already passed. */
export async function dropPassed(): Promise<void> {
  const { start, end } = keptRequest()
  const { serviceAreaList = [] } = keptScheme()
  const rest = start && end && (await useEnds().restOf({ start, end }, true))
  if (!rest) return
  const ways = await planRoutes(rest.start, rest.end)
  const along = ways.map(({ line }) => areasAlong(serviceAreaList, line))
  // To find the member's chosen route among the new ones, take the one that passes most of the stored service areas.
  const chosen = along.findIndex(({ length }) => length === Math.max(...along.map(areas => areas.length)))
  keepRequest(rest)
  keepScheme(ways[chosen]!, chosen, countAreas(along[chosen]!))
}
