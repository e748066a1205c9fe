import { useTimeoutFn } from '@vueuse/core'
import { onHide, onShow } from '@/runtime'

/** For a page that has only something to tell: it leaves by itself after 5 s. */
export function useReturn(leave: () => unknown): void {
  const { start, stop } = useTimeoutFn(leave, 5000, { immediate: false })
  onShow(() => start())
  onHide(stop)
}
