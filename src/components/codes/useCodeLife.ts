import { watch, type Ref } from 'vue'
import { useCountdown } from '@/utils/countdown'

const LIFE = 300_000

/**
 * Renews a code on screen before it gets too old. Call `begin` when a code has come: `renew` is called five minutes
 * later. If the code is out of sight by then, `renew` is called with `isBack` as soon as it is visible again.
 */
export function useCodeLife(visible: Ref<boolean>, renew: (isBack: boolean) => unknown) {
  let ends = Infinity
  const countdown = useCountdown(() => renew(false))

  function follow() {
    countdown.stop()
    if (!visible.value || ends === Infinity) return
    if (ends > Date.now()) countdown.start(ends)
    else void renew(true)
  }
  watch(visible, follow)

  return {
    begin() {
      ends = Date.now() + LIFE
      follow()
    },
    end() {
      ends = Infinity
      countdown.stop()
    },
  }
}
