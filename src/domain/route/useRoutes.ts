import { computed, ref, shallowRef } from 'vue'
import { areasWith, type SidebarType } from '@/domain/map/sidebar'
import type { BrandStore, ServiceAreaRecord } from '@/types'
import { areasAlong, storesAlong } from './along'
import type { PlannedRoute } from './plan'
import { countAreas } from './scheme'

interface Known {
  areas: ServiceAreaRecord[]
  stores: BrandStore[]
  type: SidebarType
}

/** Holds the planned routes and the member's choice, and finds the `known` areas and stores along the chosen one. */
export function useRoutes(known: () => Known) {
  const routes = shallowRef<PlannedRoute[]>([])
  /** A name for each route. Several can have the same `policy`, so a number is added. */
  const names = computed(() =>
    routes.value.map(({ policy }, place, all) =>
      [policy, all.slice(0, place).filter(other => other.policy === policy).length].join(),
    ),
  )
  const chosen = ref<string>()
  /**
   * The index of the chosen route. The app remembers the route by its name. If a new search doesn't find this route,
   * but a later search does, the route is chosen again.
   */
  const index = computed({
    get: () => Math.max(0, names.value.indexOf(chosen.value!)),
    set: place => void (chosen.value = names.value[place]),
  })
  const route = computed(() => routes.value[index.value])
  const show = (found: PlannedRoute[]) => void (routes.value = found)

  const passed = computed(() => routes.value.map(({ line }) => areasAlong(known().areas, line)))
  const along = computed(() => countAreas(areasWith(passed.value[index.value] ?? [], known().type)))

  /** What an AreaMap needs to show the routes, the chosen one above the others. */
  const drawn = computed(() => {
    if (!route.value) return {}
    const { line } = route.value
    const others = routes.value.filter(one => one !== route.value)
    return {
      areas: along.value.serviceAreaList,
      stores: storesAlong(known().stores, line),
      target: line,
      lines: [...others.map(other => ({ points: other.line })), { points: line, chosen: true }],
    }
  })

  return { routes, index, route, show, along, drawn }
}
