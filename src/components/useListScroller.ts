import { useEventListener, useResizeObserver } from '@vueuse/core'
import { watch, type Ref } from 'vue'
import { followEnd } from '@/runtime'
import type { usePagedList } from './pagedList'

type List = Pick<ReturnType<typeof usePagedList>, 'tableList' | 'reachEnd'> & { frame: { loadStatus: string } }

/** Lets a list go on as one scrolls, where it has a scroller of its own and not that of the page. */
export function useListScroller(scroller: Readonly<Ref<HTMLElement | null>>, list: List): void {
  const follow = followEnd(list.reachEnd)
  const check = () => scroller.value?.clientHeight && follow(scroller.value, false)
  useEventListener(scroller, 'scroll', () => follow(scroller.value!, true), { passive: true })
  // The rows may end above the end of the scroller, where no scrolling asks for more.
  useResizeObserver(scroller, check)
  watch([() => list.tableList, () => list.frame.loadStatus], check, { flush: 'post' })
}
