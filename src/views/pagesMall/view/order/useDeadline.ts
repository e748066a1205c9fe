import { useTimeoutFn } from '@vueuse/core'
import { computed, ref, watch, type Ref } from 'vue'
import type { MallOrderDetail } from '@/types'
import { useCountdown } from '@/utils/countdown'
import { deadlineOf, timeLeft } from './deadlines'

const [SOONEST, LATEST] = [2000, 300_000]

/**
 * The time that an order has left. When it is up, the order is asked for anew: as long as the back end hasn't noticed,
 * less and less often.
 */
export function useDeadline(order: Ref<MallOrderDetail | undefined>, refresh: () => Promise<void>) {
  /** It can no longer be paid, whatever else the back end says. */
  const isClosed = ref(false)
  const pause = ref(SOONEST)
  const { start: askLater, stop: dontAsk } = useTimeoutFn(askAgain, pause, { immediate: false })

  /** The next question waits already, should no answer come to this one. */
  function askAgain(): void {
    pause.value = Math.min(pause.value * 3, LATEST)
    askLater()
    void refresh()
  }

  function end() {
    const then = deadlineOf(order.value ?? {})?.then
    if (then === 'closesPayment') isClosed.value = true
    if (then !== 'changes') return
    askLater()
  }
  const { left, start, stop } = useCountdown(end)

  watch(order, found => {
    dontAsk()
    stop()
    const deadline = found && deadlineOf(found)
    if (!deadline) return
    if (deadline.until <= Date.now()) return end()
    pause.value = SOONEST
    start(deadline.until)
  })

  return { time: computed(() => (left.value ? timeLeft(left.value) : '')), isClosed }
}
