import { computed, ref, watch, type Ref } from 'vue'
import type { MallOrderDetail } from '@/types'
import { useCountdown } from '@/utils/countdown'
import { useLaterAsking } from '@/utils/laterAsking'
import { deadlineOf, timeLeft } from './deadlines'

/**
 * The time that an order has left. When it is up, the order is asked for anew: as long as the back end hasn't noticed,
 * less and less often.
 */
export function useDeadline(order: Ref<MallOrderDetail | undefined>, refresh: () => Promise<void>) {
  /** It can no longer be paid, whatever else the back end says. */
  const isClosed = ref(false)
  const { askLater, stopAsking, reset } = useLaterAsking(refresh)

  function end() {
    const then = deadlineOf(order.value ?? {})?.then
    if (then === 'closesPayment') isClosed.value = true
    if (then !== 'changes') return
    askLater()
  }
  const { left, start, stop } = useCountdown(end)

  watch(order, found => {
    stopAsking()
    stop()
    const deadline = found && deadlineOf(found)
    if (!deadline) return
    if (deadline.until <= Date.now()) return end()
    reset()
    start(deadline.until)
  })

  return { time: computed(() => (left.value ? timeLeft(left.value) : '')), isClosed }
}
