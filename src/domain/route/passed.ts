import { areasAlong } from './along'
import { planRoutes } from './plan'
import { keepRequest, keptRequest } from './request'
import { countAreas, keepScheme, keptScheme } from './scheme'
import { useEnds } from './useEnds'

/** Plans the rest of the kept route anew, and drops the service areas that the member has already passed. */
export async function dropPassed(): Promise<void> {
  const { start, end } = keptRequest()
  const { serviceAreaList = [] } = keptScheme()
  const rest = start && end && (await useEnds().restOf({ start, end }, true))
  if (!rest) return
  const ways = await planRoutes(rest.start, rest.end)
  const along = ways.map(({ line }) => areasAlong(serviceAreaList, line))
  // The route that the member had chosen is taken to be the one that passes most of the kept areas.
  const chosen = along.findIndex(({ length }) => length === Math.max(...along.map(areas => areas.length)))
  keepRequest(rest)
  keepScheme(ways[chosen]!, chosen, countAreas(along[chosen]!))
}
