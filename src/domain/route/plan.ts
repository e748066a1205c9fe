import { readLine, writePlace } from '@/domain/map/lines'
import { getDrivingRoute } from '@/platform/mapService'
import type { DrivingRoute, Position } from '@/types'
import { toFixed } from '@/utils/money'
import { listOf, num } from '@/utils/values'

export interface PlannedRoute {
  /** What sets this route apart from the others, as a text for the member. */
  policy: string
  line: Position[]
  /** In metres. */
  distance: number
  /** In seconds. */
  duration: number
}

/** The kinds of route to search for. `strategy`: the map service's code. `name`: the label for members. */
const policies: [strategy: number, name: string][] = [
  [0, '大众常选'],
  [2, '最短距离'],
  [5, '高速优先'],
]

const readRoute = ({ distance, duration, steps }: DrivingRoute, policy: string): PlannedRoute => ({
  policy,
  line: listOf(steps).flatMap(({ polyline }) => (polyline ? readLine(polyline) : [])),
  distance: num(distance),
  duration: num(duration),
})

/** Finds routes from one place to another, with a search for each kind. Rejects only if none of them finds any. */
export async function planRoutes(from: Position, to: Position): Promise<PlannedRoute[]> {
  const ends = { origin: writePlace(from), destination: writePlace(to) }
  const searches = await Promise.allSettled(
    policies.map(async ([strategy, policy]) => {
      const { paths } = await getDrivingRoute({ ...ends, strategy })
      return paths?.[0] && readRoute(paths[0], policy)
    }),
  )
  const routes = searches.flatMap(search => (search.status === 'fulfilled' && search.value) || [])
  const drawn = routes.filter(({ line }) => line.length > 1)
  if (!drawn.length) throw { msg: '路线规划失败' }
  return drawn
}

/** Finds routes with a single search, and names them by what they are best at. */
export async function planAtOnce(from: Position, to: Position): Promise<PlannedRoute[]> {
  const { paths } = await getDrivingRoute({ origin: writePlace(from), destination: writePlace(to), strategy: 10 })
  const routes = listOf(paths)
    .map(path => readRoute(path, '大众常选'))
    .filter(({ line }) => line.length > 1)
  if (!routes.length) throw { msg: '路线规划失败' }
  if (routes.length === 1) return routes.map(route => ({ ...route, policy: '速度最快' }))
  const least = (measure: 'duration' | 'distance') => Math.min(...routes.map(route => route[measure]))
  const fastest = routes.find(({ duration }) => duration === least('duration'))
  const shortest = routes.find(({ distance }) => distance === least('distance'))
  return routes.map(route => {
    if (route === fastest) return { ...route, policy: '时间最短' }
    return route === shortest ? { ...route, policy: '距离最短' } : route
  })
}

export const kilometresText = (metres: number): string => String(toFixed(metres / 1000))

export function durationText(seconds: number): string {
  const [hours, minutes] = [Math.floor(seconds / 3600), Math.floor((seconds % 3600) / 60)]
  if (hours) return `${hours}小时${minutes}分钟`
  return minutes ? `${minutes}分钟` : '1分钟内'
}
