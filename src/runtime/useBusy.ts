import { ref } from 'vue'
import { takePass, type Pass } from './navigation'

/** Runs the work that a tap sets off, with a pass (see `takePass`), and ignores further taps until the work ends. */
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
