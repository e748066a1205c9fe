import { ref, watch } from 'vue'
import { getIsMembershipAndActivity } from '@/api/chargeApi'
import { usePage } from '@/runtime'
import { useRootStore } from '@/store'
import type { ChargingMembership } from '@/types'

/** Whether the operator has prices for members at all. */
export const hasMemberPrices = () => useRootStore().vuex_settings.chargeMembership

/** The member's charging membership; empty until the back end has answered. It is loaded whenever the page shows. */
export function useMembership(stationId: string | number | undefined) {
  const { state } = usePage()
  const membership = ref<ChargingMembership>({})

  async function findMembership() {
    try {
      membership.value = (await getIsMembershipAndActivity({ stationId })).data ?? {}
    } catch (error) {
      console.error(error)
    }
  }
  watch(
    () => state.visible && hasMemberPrices(),
    asked => asked && findMembership(),
    { immediate: true },
  )
  return membership
}
