/*
 * Gives the member's position to a caller's loader and serves the result as a list with a single
 * page.
 */
import { usePagedList } from '@/components/pagedList'
import { findMember } from '@/domain/location'
import type { ServiceAreaRecord } from '@/types'

/** All service areas, as the maps show them. */
export const useMapAreas = (load: (request: object) => Promise<ServiceAreaRecord[]>, active?: () => boolean) =>
  usePagedList(
    async request => {
      const { lat, lng } = await findMember()
      // `request` is spread last, so its fields win over those set here.
      return { rows: await load({ type: '', lng, lat, isLabel: 1, ...request }), more: false }
    },
    { limit: 999, active },
  )
