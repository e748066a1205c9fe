import type { Endpoint } from '@/api/endpoint'
import { findMemberPlace } from '@/domain/location'
import { readFacility, type Facility } from '@/domain/serviceArea'
import type { FacilityInfo } from '@/types'

/** Loads a facility of a service area. `find` decides which one, such as the drivers' home. */
export async function loadFacility(find: Endpoint<FacilityInfo>, code: string): Promise<Facility> {
  const { data } = await find({ ...(await findMemberPlace()), serviceAreaPartitionCode: code })
  return readFacility(data)
}
