import { useInfiniteScroll, useScroll } from '@vueuse/core'
import { watch, type Ref } from 'vue'
import type { usePagedList } from './pagedList'

/** As near to the end of the rows, in pixels, the next ones are asked for. */
const END = 50

type List = Pick<ReturnType<typeof usePagedList>, 'more' | 'reachEnd'> & { frame: { loadStatus: string } }

/** Lets a list go on as one scrolls, where it has a scroller of its own and not that of the page. */
export function useListScroller(scroller: Readonly<Ref<HTMLElement | null>>, list: List): void {
  useInfiniteScroll(scroller, () => list.more(), {
    distance: END,
    canLoadMore: () => list.frame.loadStatus === 'loadmore',
  })
  const { arrivedState: reached } = useScroll(scroller, { offset: { bottom: END } })
  watch(
    () => reached.bottom,
    isAtEnd => isAtEnd && list.reachEnd(true),
  )
}
