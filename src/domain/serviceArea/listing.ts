import { ref } from 'vue'
import { records } from '@/api/answers'
import { getServiceAreaPartitionByCodeApi, getServiceAreaPartitionPageApi } from '@/api/lzApi'
import { findMemberPlace, hasFix, useNearbyList, type NearbyListOptions } from '@/domain/location'
import { jump, onReturn, pageUrl, setQuery, usePage } from '@/runtime'
import { useRootStore } from '@/store'
import type { ServiceAreaRecord } from '@/types'
import { readServiceArea, type ServiceArea } from './record'

interface NearbyServiceArea extends ServiceArea {
  /** True for the area that is nearest to the member: the first in the list, if the member's position is known. */
  nearest: boolean
}

/** The service areas around the member. */
export const useNearbyServiceAreas = (filters: () => object, options?: NearbyListOptions<NearbyServiceArea>) =>
  useNearbyList<NearbyServiceArea>(async request => {
    const startsHere = request.page === 1 && hasFix()
    const found = records(await getServiceAreaPartitionPageApi({ ...request, ...filters() }))
    return {
      ...found,
      rows: found.rows.map((record, index) => ({ ...readServiceArea(record), nearest: startsHere && index === 0 })),
    }
  }, options)

/** A search among the service areas around the member. The page's address keeps the search word for a reload. */
export function useServiceAreaSearch(
  filters: (keyword: string) => object,
  /** Lists nothing until the member has entered a search word. */
  { needsWord = false } = {},
) {
  const page = usePage()
  const keyword = ref(page.query.keyword ?? '')
  const text = ref(keyword.value)
  const active = () => !needsWord || !!keyword.value
  const areas = useNearbyServiceAreas(() => ({ keyword: keyword.value, ...filters(keyword.value) }), { active })
  // How full the areas are and which charging connectors are free changes all the time.
  onReturn(() => active() && areas.refresh())

  function search(word: string) {
    text.value = keyword.value = word
    setQuery(page, { keyword: word || undefined })
    void areas.reload()
  }

  return { text, keyword, areas, search }
}

/** Finds one side of a service area by its code. */
export async function findServiceArea(partitionCode: string): Promise<ServiceArea | undefined> {
  const { lat, lng } = await findMemberPlace()
  const position = { lat: String(lat || 0), lng: String(lng || 0) }
  const { data } = await getServiceAreaPartitionByCodeApi({ partitionCode, ...position })
  return data && readServiceArea(data)
}

/** The area that the member chose last, or else the nearest one. */
export async function findChosenArea(): Promise<ServiceArea | undefined> {
  const chosen = useRootStore().vuex_serviceArea.serviceAreaPartitionCode
  if (chosen) return findServiceArea(chosen)
  const { rows } = records(await getServiceAreaPartitionPageApi({ ...(await findMemberPlace()), page: 1, limit: 1 }))
  const code = rows[0]?.serviceAreaPartitionCode
  return code ? findServiceArea(code) : undefined
}

/** Opens the page of an area. An area without a code has none. */
export function openServiceArea({
  serviceAreaPartitionCode: code,
}: Pick<ServiceAreaRecord, 'serviceAreaPartitionCode'>) {
  if (code) jump(pageUrl('pagesLz/servicearea/detail', { code }))
}

/** Opens the charging connectors of an area. With `name`, those of this brand show first. */
export const openConnectors = ({ serviceAreaPartitionCode: serviceId }: ServiceArea, name?: string): void =>
  jump(pageUrl('pagesLz/servicearea/chargingStationDetail', { serviceId, name }))
