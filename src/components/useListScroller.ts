import { useEventListener, useResizeObserver } from '@vueuse/core'
import { watch, type Ref } from 'vue'
import type { usePagedList } from './pagedList'

/** As near to the end of the rows, in pixels, the next ones are asked for. */
const END = 50

type List = Pick<ReturnType<typeof usePagedList>, 'tableList' | 'reachEnd'> & { frame: { loadStatus: string } }

/** Lets a list go on as one scrolls, where it has a scroller of its own and not that of the page. */
export function useListScroller(scroller: Readonly<Ref<HTMLElement | null>>, list: List): void {
  let atEnd = false

  function follow(isScrolled: boolean) {
    const { scrollHeight = 0, scrollTop = 0, clientHeight = 0 } = scroller.value ?? {}
    const was = isScrolled && atEnd
    atEnd = clientHeight > 0 && scrollHeight - scrollTop - clientHeight <= END
    if (atEnd && !was) void list.reachEnd(isScrolled)
  }
  const check = () => follow(false)

  useEventListener(scroller, 'scroll', () => follow(true), { passive: true })
  // The rows may end above the end of the scroller, where no scrolling asks for more.
  useResizeObserver(scroller, check)
  watch([() => list.tableList, () => list.frame.loadStatus], check, { flush: 'post' })
}
