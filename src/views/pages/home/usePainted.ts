import { ref } from 'vue'
import { onShow } from '@/runtime'
import { nextPaint } from '@/utils/time'

/** Turns true once the page has been drawn. Parts further down wait for it, so that the top shows sooner. */
export function usePainted() {
  const painted = ref(false)
  onShow(async () => {
    await nextPaint()
    painted.value = true
  })
  return painted
}
