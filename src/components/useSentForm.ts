import { ref } from 'vue'
import { tellFailure } from '@/platform/feedback'
import { redirect, useIsHere, useLeave } from '@/runtime'
import { hasCounted } from '@/utils/failures'

/**
 * Sends the form of a page and then closes the page. If the back end turns out to have accepted an earlier version of
 * the form, opens the page at the address `earlier()` instead, where the member sees that version.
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
