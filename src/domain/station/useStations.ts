import { ref, shallowRef } from 'vue'
import { getStationPage } from '@/api/appApi'
import { findMember, type MemberPlace } from '@/domain/location'
import { onPullDownRefresh } from '@/runtime'
import type { RecommendedStation } from '@/types'
import { num } from '@/utils/values'

const distance = ({ distance }: RecommendedStation) => num(distance, Infinity)

/** All stations, and the nearest one; the first, when none tells its distance. */
export async function findStations({ lat, lng }: MemberPlace, limit: number) {
  const { data } = await getStationPage({ page: 1, limit, lat, lng })
  const stations = data?.records ?? []
  const nearest = stations.reduce<RecommendedStation | undefined>(
    (found, one) => (found && distance(found) <= distance(one) ? found : one),
    undefined,
  )
  return { stations, nearest }
}

/** All stations, and the one that recommends a purchase: at first the nearest. */
export function useStations() {
  const stations = shallowRef<RecommendedStation[]>([])
  const station = ref<RecommendedStation>()

  async function find() {
    const found = await findStations(await findMember(), -1)
    stations.value = found.stations
    station.value = found.nearest
  }
  const load = () => find().catch(error => console.error('获取站点失败:', error))
  void load()
  onPullDownRefresh(() => void (stations.value.length || load()))

  return { stations, station }
}
