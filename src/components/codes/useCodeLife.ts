import { watch, type Ref } from 'vue'
import { useCountdown } from '@/utils/countdown'

const LIFE = 300_000

/**
 * Watches over the age of a code on screen: `renew` puts another one in its place before it gets too old, or as soon as
 * the page is back if that has happened out of sight.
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
