import { ref } from 'vue'
import { takePass, type Pass } from './navigation'

/** What a tap sets off: one run at a time, with the pass of its tap. The next one may begin on every outcome. */
export function useBusy<Args extends unknown[]>(work: (pass: Pass, ...args: Args) => Promise<unknown>) {
  const busy = ref(false)
  async function run(...args: Args): Promise<void> {
    if (busy.value) return
    busy.value = true
    try {
      await work(takePass(), ...args)
    } finally {
      busy.value = false
    }
  }
  return { busy, run }
}
