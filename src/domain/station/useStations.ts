import { ref, shallowRef, type Ref } from 'vue'
import { getStationPage } from '@/api/appApi'
import { findMemberPlace, type MemberPlace } from '@/domain/location'
import { tellFailure } from '@/platform/feedback'
import { useBusy } from '@/runtime'
import type { RecommendedStation } from '@/types'
import { listOf, num } from '@/utils/values'

const distance = ({ distance }: RecommendedStation) => num(distance, Infinity)

/** All stations, and the nearest one; the first, when none tells its distance. */
export async function findStations({ lat, lng }: MemberPlace, limit: number) {
  const { data } = await getStationPage({ page: 1, limit, lat, lng })
  const stations = listOf(data?.records)
  const nearest = stations.reduce<RecommendedStation | undefined>(
    (found, one) => (found && distance(found) <= distance(one) ? found : one),
    undefined,
  )
  return { stations, nearest }
}

/** All stations, and the one that recommends a purchase: at first the nearest, unless a page still knows its own. */
export function useStations(station: Ref<RecommendedStation | undefined> = ref()) {
  const stations = shallowRef<RecommendedStation[]>([])

  const { run } = useBusy(async () => {
    const found = await findStations(await findMemberPlace(), -1)
    stations.value = found.stations
    const known = station.value && found.stations.find(({ id }) => id === station.value?.id)
    station.value = known ?? found.nearest
  })
  run().catch(error => console.error('获取站点失败:', error))

  /** For a member who wants to choose one while there are none. */
  const search = () => run().catch(failure => tellFailure(failure, '站点获取失败'))

  return { stations, station, search }
}
