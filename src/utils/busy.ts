import { ref, type Ref } from 'vue'

/** Lets one run at a time through; the guard frees itself on every outcome. */
export function useBusy<Args extends unknown[]>(
  work: (...args: Args) => Promise<unknown>,
): { busy: Ref<boolean>; run: (...args: Args) => Promise<void> } {
  const busy = ref(false)
  async function run(...args: Args) {
    if (busy.value) return
    busy.value = true
    try {
      await work(...args)
    } finally {
      busy.value = false
    }
  }
  return { busy, run }
}
