import { useEventListener, useResizeObserver } from '@vueuse/core'
import { watch, type Ref } from 'vue'
import { followEnd } from '@/runtime'
import type { usePagedList } from './pagedList'

type List = Pick<ReturnType<typeof usePagedList>, 'tableList' | 'reachEnd'> & { frame: { loadStatus: string } }

/** Loads more rows at the end of a list that scrolls in an element of its own, and not with the page. */
export function useListScroller(scroller: Readonly<Ref<HTMLElement | null>>, list: List): void {
  const follow = followEnd(list.reachEnd)
  const check = () => scroller.value?.clientHeight && follow(scroller.value, false)
  useEventListener(scroller, 'scroll', () => follow(scroller.value!, true), { passive: true })
  // If the rows don't fill the element, the member can't scroll, and nothing else would load more.
  useResizeObserver(scroller, check)
  watch([() => list.tableList, () => list.frame.loadStatus], check, { flush: 'post' })
}
