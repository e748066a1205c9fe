import { ref, shallowRef, type Ref } from 'vue'
import { getStationPage } from '@/api/appApi'
import { findMemberPlace, type MemberPlace } from '@/domain/location'
import { tellFailure } from '@/platform/feedback'
import { useBusy } from '@/runtime'
import type { RecommendedStation } from '@/types'
import { optional } from '@/utils/failures'
import { listOf, num } from '@/utils/values'

const distance = ({ distance }: RecommendedStation) => num(distance, Infinity)

/** Finds up to `limit` stations (-1: all). `nearest` is the nearest one or, if no distances are known, the first. */
export async function findStations({ lat, lng }: MemberPlace, limit: number) {
  const { data } = await getStationPage({ page: 1, limit, lat, lng })
  const stations = listOf(data?.records)
  const nearest = stations.reduce<RecommendedStation | undefined>(
    (found, one) => (found && distance(found) <= distance(one) ? found : one),
    undefined,
  )
  return { stations, nearest }
}

/**
 * Loads all stations. `station` is sent with a purchase, as the station that recommended it. At first, this is the
 * nearest station, unless the page still knows which station the member chose earlier.
 */
export function useStations(station: Ref<RecommendedStation | undefined> = ref()) {
  const stations = shallowRef<RecommendedStation[]>([])

  const { run } = useBusy(async () => {
    const found = await findStations(await findMemberPlace(), -1)
    stations.value = found.stations
    const known = station.value && found.stations.find(({ id }) => id === station.value?.id)
    station.value = known ?? found.nearest
  })
  /** True while the first search is under way, but for five seconds at most. */
  const isSearching = ref(true)
  const first = run().catch(error => console.error('获取站点失败:', error))
  void optional(first).then(() => (isSearching.value = false))

  /** Loads the stations again. Called when the member wants to choose a station and none are loaded. */
  const search = () => run().catch(failure => tellFailure(failure, '站点获取失败'))

  return { stations, station, isSearching, search }
}
