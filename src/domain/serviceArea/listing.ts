import { getServiceAreaPartitionPageApi } from '@/api/lzApi'
import { records } from '@/components/pagedList'
import { currentPair, useNearbyList } from '@/domain/location'
import { jump, pageUrl } from '@/runtime'
import { readServiceArea, type ServiceArea } from './record'

/** The service areas around the member. */
export const useNearbyServiceAreas = (filters: () => object, limit?: number) =>
  useNearbyList<ServiceArea>(async page => {
    const found = records(await getServiceAreaPartitionPageApi({ ...page, ...currentPair(), ...filters() }))
    return { ...found, rows: found.rows.map(readServiceArea) }
  }, limit)

export const openServiceArea = ({ serviceAreaPartitionCode: code }: ServiceArea): void =>
  jump(pageUrl('pagesLz/servicearea/detail', { code }))

/** Opens the charging connectors of an area, those of one brand first when it is named. */
export const openConnectors = ({ serviceAreaPartitionCode: serviceId }: ServiceArea, name?: string): void =>
  jump(pageUrl('pagesLz/servicearea/chargingStationDetail', { serviceId, name }))
