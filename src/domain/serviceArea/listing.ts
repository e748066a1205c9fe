import { getServiceAreaPartitionPageApi } from '@/api/lzApi'
import { records, usePagedList } from '@/components/pagedList'
import { currentPair, getLocation } from '@/domain/location'
import { locationAuthorization } from '@/platform/position'
import { jump, pageUrl } from '@/runtime'
import { useRootStore } from '@/store'
import { readServiceArea, type ServiceArea } from './record'

/** An app that starts on a list or on an area hasn't looked up where the member is. */
export async function findMember(): Promise<void> {
  if (useRootStore().vuex_location.posi || (await locationAuthorization()) !== 'authorized') return
  await getLocation().catch(() => undefined)
}

/** The service areas around the member. */
export const useNearbyServiceAreas = (filters: () => object, limit?: number) =>
  usePagedList<ServiceArea>(async page => {
    await findMember()
    const found = records(await getServiceAreaPartitionPageApi({ ...page, ...currentPair(), ...filters() }))
    return { ...found, rows: found.rows.map(readServiceArea) }
  }, limit)

export const openServiceArea = ({ serviceAreaPartitionCode: code }: ServiceArea): void =>
  jump(pageUrl('pagesLz/servicearea/detail', { code }))

/** Opens the charging connectors of an area, those of one brand first when it is named. */
export const openConnectors = ({ serviceAreaPartitionCode: serviceId }: ServiceArea, name?: string): void =>
  jump(pageUrl('pagesLz/servicearea/chargingStationDetail', { serviceId, name }))
