import { useIntervalFn } from '@vueuse/core'
import { computed, ref } from 'vue'

/** Counts down the seconds until a moment. Reads the clock at every tick, so it stays right if a tick comes late. */
export function useCountdown(ended?: () => void) {
  const moment = ref(0)
  const now = ref(Date.now())
  const left = computed(() => Math.max(0, Math.ceil((moment.value - now.value) / 1000)))

  const timer = useIntervalFn(
    () => {
      now.value = Date.now()
      if (left.value > 0) return
      timer.pause()
      ended?.()
    },
    250,
    { immediate: false },
  )

  function start(until: number) {
    moment.value = until
    now.value = Date.now()
    if (left.value > 0) timer.resume()
  }

  function stop() {
    moment.value = 0
    timer.pause()
  }

  return { left, start, stop }
}
