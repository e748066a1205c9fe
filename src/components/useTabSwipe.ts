import { useSwipe } from '@vueuse/core'
import { watch, type Ref } from 'vue'
import { isCalm } from '@/utils/motion'

const steps: Record<string, number> = { left: 1, right: -1 }

/** Tells whether a swipe begins in a row that scrolls sideways itself, and so mustn't change the tab. */
function scrollsSideways(from: EventTarget | null, area: HTMLElement): boolean {
  for (let element = from as HTMLElement | null; element && element !== area; element = element.parentElement) {
    if (element.scrollWidth > element.clientWidth && getComputedStyle(element).overflowX === 'auto') return true
  }
  return false
}

/** Lets a swipe over the area choose the next or the previous tab, whose content slides in from that side. */
export function useTabSwipe(
  area: Readonly<Ref<HTMLElement | null>>,
  chosen: () => number,
  choose: (index: number) => unknown,
): void {
  let isForTabs = false
  useSwipe(area, {
    threshold: 60,
    onSwipeStart: ({ target }) => void (isForTabs = !scrollsSideways(target, area.value!)),
    onSwipeEnd(_, direction) {
      const step = steps[direction]
      if (isForTabs && step) choose(chosen() + step)
    },
  })
  watch(chosen, (now, before) => {
    const start = { transform: `translateX(${now > before ? 25 : -25}%)`, opacity: 0 }
    if (!isCalm()) area.value?.animate([start, {}], 200)
  })
}
