import type { Endpoint } from '@/api/endpoint'
import { findMemberPlace } from '@/domain/location'
import { readFacility, type Facility } from '@/domain/serviceArea'
import type { FacilityInfo } from '@/types'

/** Asks one of the endpoints that tell about a facility of an area. */
export async function loadFacility(ask: Endpoint<FacilityInfo>, code: string): Promise<Facility> {
  const { data } = await ask({ ...(await findMemberPlace()), serviceAreaPartitionCode: code })
  return readFacility(data)
}
