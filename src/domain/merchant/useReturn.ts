import { useTimeoutFn } from '@vueuse/core'
import { back, onHide, onShow } from '@/runtime'

/** For a page that has only something to tell: after 5 s it closes, with so many pages altogether. */
export function useReturn(pages = 1): () => Promise<void> {
  const leave = () => back(pages)
  const { start, stop } = useTimeoutFn(leave, 5000, { immediate: false })
  onShow(start)
  onHide(stop)
  return leave
}
