import { useTimeoutFn } from '@vueuse/core'
import { ref } from 'vue'

const [SOONEST, LATEST] = [2000, 300_000]

/**
 * For a deadline that is over according to the phone's clock, but perhaps not yet according to the back end's. After
 * `askLater`, calls `ask` again and again, at growing intervals, until `stopAsking` or `reset`.
 */
export function useLaterAsking(ask: () => unknown) {
  const pause = ref(SOONEST)
  const { start, stop } = useTimeoutFn(askAgain, pause, { immediate: false })

  /** Sets the next timer without waiting for the answer, which may never come. */
  function askAgain(): void {
    pause.value = Math.min(pause.value * 3, LATEST)
    start()
    void ask()
  }

  /** Stops, and goes back to the shortest interval. Call it when there is a new deadline. */
  function reset() {
    stop()
    pause.value = SOONEST
  }

  return { askLater: start, stopAsking: stop, reset }
}
