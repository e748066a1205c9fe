import { ref } from 'vue'
import { tellFailure } from '@/platform/feedback'
import { redirect, useIsHere, useLeave } from '@/runtime'
import { hasCounted } from '@/utils/failures'

/**
 * Sends the form of a page, and ends the page once it has arrived. Where an earlier version of it counts, `earlier` is the
 * address of the page that shows it.
 */
export function useSentForm(earlier: () => string) {
  const isHere = useIsHere()
  const leave = useLeave()
  const isDone = ref(false)

  async function sendForm(send: () => Promise<unknown>, pages?: number): Promise<void> {
    try {
      await send()
      isDone.value = true
      void leave(undefined, pages)
    } catch (failure) {
      tellFailure(failure)
      isDone.value = hasCounted(failure)
      if (isDone.value && isHere()) void redirect(earlier())
    }
  }

  return { isDone, sendForm }
}
