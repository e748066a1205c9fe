import { watch } from 'vue'
import { useCountdown } from '@/utils/countdown'
import { calcTime } from '@/utils/dates'
import { useLaterAsking } from '@/utils/laterAsking'

/**
 * The seconds until something ends. `ended` is called once they are up, and again, less and less often, for as long as
 * that end stands: by the clock of a phone it may come too early.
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
