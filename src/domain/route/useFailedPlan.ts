import { ref } from 'vue'
import { onNetworkChange } from '@/platform/network'

/** Whether the last search for a way has failed. It begins anew as soon as there is a network again. */
export function useFailedPlan(plan: () => unknown) {
  const hasFailed = ref(false)
  onNetworkChange(type => {
    if (hasFailed.value && type !== 'none') void plan()
  })
  return hasFailed
}
