import { useTimeoutFn } from '@vueuse/core'
import { computed, toRef, type MaybeRef } from 'vue'
import { formatInput } from '@/utils/money'
import { num } from '@/utils/values'

const PAUSE = 500

/** The amount of a recharge. `typed` is called at each key, `paused` after half a second without one. */
export function useTypedAmount(
  initial: MaybeRef<string>,
  { typed, paused }: { typed: () => void; paused: () => void },
) {
  const amount = toRef(initial)
  const sum = computed(() => num(amount.value))
  const { isPending: isTyping, start, stop } = useTimeoutFn(paused, PAUSE, { immediate: false })

  function type() {
    amount.value = formatInput(amount.value)
    typed()
    start()
  }

  /** Sets an amount that wasn't typed, such as that of a button. `paused` isn't called for it. */
  function take(money: number | string) {
    stop()
    amount.value = String(money)
  }

  return { amount, sum, isTyping, type, take }
}
