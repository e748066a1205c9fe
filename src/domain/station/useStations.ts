import { ref, shallowRef } from 'vue'
import { getStationPage } from '@/api/appApi'
import { findMember } from '@/domain/location'
import { onPullDownRefresh } from '@/runtime'
import type { RecommendedStation } from '@/types'
import { num } from '@/utils/values'

const distance = ({ distance }: RecommendedStation) => num(distance, Infinity)

/** All stations, and the one that recommends a purchase: at first the nearest. */
export function useStations() {
  const stations = shallowRef<RecommendedStation[]>([])
  const station = ref<RecommendedStation>()

  async function find() {
    const { data } = await getStationPage({ page: 1, limit: -1, ...(await findMember()) })
    stations.value = data?.records ?? []
    station.value = stations.value.reduce<RecommendedStation | undefined>(
      (nearest, one) => (nearest && distance(nearest) <= distance(one) ? nearest : one),
      undefined,
    )
  }
  const load = () => find().catch(error => console.error('获取站点失败:', error))
  void load()
  onPullDownRefresh(() => void (stations.value.length || load()))

  return { stations, station }
}
