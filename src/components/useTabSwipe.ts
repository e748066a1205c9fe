import { useSwipe } from '@vueuse/core'
import { watch, type Ref } from 'vue'
import { isCalm } from '@/utils/motion'

const steps: Record<string, number> = { left: 1, right: -1 }

/** A row of things that is wider than its place takes the swipes itself. */
function scrollsSideways(from: EventTarget | null, area: HTMLElement): boolean {
  for (let element = from as HTMLElement | null; element && element !== area; element = element.parentElement) {
    if (element.scrollWidth > element.clientWidth && getComputedStyle(element).overflowX === 'auto') return true
  }
  return false
}

/** Lets a swipe over the area lead to the tab beside the chosen one, whose contents come in from that side. */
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
