import { watch } from 'vue'
import { useCountdown } from '@/utils/countdown'
import { calcTime } from '@/utils/dates'
import { useLaterAsking } from '@/utils/laterAsking'

/**
 * Gives the seconds until `endTime`. Calls `ended` when they are up, and again, less and less often, until `endTime`
 * changes: if the phone's clock is fast, the back end doesn't know of the end yet.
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
