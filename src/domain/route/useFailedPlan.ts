import { ref } from 'vue'
import { onNetworkChange } from '@/platform/network'

/** Gives a flag to set when a search for routes has failed. While it is set, `plan` runs when the network is back. */
export function useFailedPlan(plan: () => unknown) {
  const hasFailed = ref(false)
  onNetworkChange(type => {
    if (hasFailed.value && type !== 'none') void plan()
  })
  return hasFailed
}
