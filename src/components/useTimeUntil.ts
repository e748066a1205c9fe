import { watch } from 'vue'
import { useCountdown } from '@/utils/countdown'
import { calcTime } from '@/utils/dates'
import { useLaterAsking } from '@/utils/laterAsking'

/**
 * Gives the seconds until `endTime`. Calls `ended` two seconds after that time, and repeats the call at growing
 * intervals until `endTime` changes: if the phone's clock is fast, the time hasn't come yet for the back end.
 */
export function useTimeUntil(endTime: () => string | undefined, ended: () => unknown) {
  const { askLater, reset } = useLaterAsking(ended)
  const { left, start } = useCountdown(askLater)
  watch(
    endTime,
    end => {
      reset()
      start((end && calcTime(end)) || 0)
      if (end && !left.value) askLater()
    },
    { immediate: true },
  )
  return left
}
