import { ref, watch } from 'vue'
import { getIsMembershipAndActivity } from '@/api/chargeApi'
import { usePage } from '@/runtime'
import { useRootStore } from '@/store'
import type { ChargingMembership } from '@/types'

/** Whether the operator has prices for members at all. */
export const hasMemberPrices = () => useRootStore().vuex_settings.chargeMembership

/** The membership as the back end has confirmed it: none before it answers. It is asked whenever the page shows. */
export function useMembership(stationId: string | number | undefined) {
  const { state } = usePage()
  const membership = ref<ChargingMembership>({})

  async function ask() {
    try {
      membership.value = (await getIsMembershipAndActivity({ stationId })).data ?? {}
    } catch (error) {
      console.error(error)
    }
  }
  watch(
    () => state.visible && hasMemberPrices(),
    asked => asked && ask(),
    { immediate: true },
  )
  return membership
}
