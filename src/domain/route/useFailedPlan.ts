import { ref } from 'vue'
import { onNetworkChange } from '@/platform/network'

/**
 * Gives a flag for the caller to set when a search for routes has failed. While it is set, `plan` runs as soon as the
 * phone has a network again.
 */
export function useFailedPlan(plan: () => unknown) {
  const hasFailed = ref(false)
  onNetworkChange(type => {
    if (hasFailed.value && type !== 'none') void plan()
  })
  return hasFailed
}
