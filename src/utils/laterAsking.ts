import { useTimeoutFn } from '@vueuse/core'
import { ref } from 'vue'

const [SOONEST, LATEST] = [2000, 300_000]

/** Asks a back end that hasn't noticed yet that a time is up: quietly, and less and less often. */
export function useLaterAsking(ask: () => unknown) {
  const pause = ref(SOONEST)
  const { start, stop } = useTimeoutFn(askAgain, pause, { immediate: false })

  /** The next question waits already, should no answer come to this one. */
  function askAgain(): void {
    pause.value = Math.min(pause.value * 3, LATEST)
    start()
    void ask()
  }

  /** For another time, which isn't up yet. */
  function reset() {
    stop()
    pause.value = SOONEST
  }

  return { askLater: start, stopAsking: stop, reset }
}
