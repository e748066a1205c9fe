import { computed, ref, watch, type Ref } from 'vue'
import type { MallOrderDetail } from '@/types'
import { useCountdown } from '@/utils/countdown'
import { useLaterAsking } from '@/utils/laterAsking'
import { deadlineOf, timeLeft } from './deadlines'

/**
 * Counts down the time that an order has left. If the back end changes the order when the time is up, loads the order
 * again, less and less often, until the change is there.
 */
export function useDeadline(order: Ref<MallOrderDetail | undefined>, refresh: () => Promise<void>) {
  /** True once a deadline that `closesPayment` has passed, even if the back end still lets the order be paid. */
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
