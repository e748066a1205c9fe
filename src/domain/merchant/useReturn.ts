import { useTimeoutFn } from '@vueuse/core'
import { onHide, onShow } from '@/runtime'

/** Calls `leave` 5 s after the page has come into view. For pages that only show an outcome. */
export function useReturn(leave: () => unknown): void {
  const { start, stop } = useTimeoutFn(leave, 5000, { immediate: false })
  onShow(() => start())
  onHide(stop)
}
