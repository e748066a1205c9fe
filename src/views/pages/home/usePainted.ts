import { ref } from 'vue'
import { onShow } from '@/runtime'
import { nextPaint } from '@/utils/time'

/** Turns true once the first picture of the component is on screen: for the parts that lie below it. */
export function usePainted() {
  const painted = ref(false)
  onShow(async () => {
    await nextPaint()
    painted.value = true
  })
  return painted
}
