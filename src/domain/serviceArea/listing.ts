import { getServiceAreaPartitionPageApi } from '@/api/lzApi'
import { records, type PageRequest, type Rows } from '@/components/pagedList'
import { currentPair } from '@/domain/location'
import { jump, pageUrl } from '@/runtime'
import { readServiceArea, type ServiceArea } from './record'

/** Loads a page of the service areas around the member. */
export async function nearbyServiceAreas(page: PageRequest, filters: object): Promise<Rows<ServiceArea>> {
  const found = records(await getServiceAreaPartitionPageApi({ ...page, ...currentPair(), ...filters }))
  return { ...found, rows: found.rows.map(readServiceArea) }
}

export const openServiceArea = ({ serviceAreaPartitionCode: code }: ServiceArea): void =>
  jump(pageUrl('pagesLz/servicearea/detail', { code }))

/** Opens the charging connectors of an area, those of one brand first when it is named. */
export const openConnectors = ({ serviceAreaPartitionCode: serviceId }: ServiceArea, name?: string): void =>
  jump(pageUrl('pagesLz/servicearea/chargingStationDetail', { serviceId, name }))
