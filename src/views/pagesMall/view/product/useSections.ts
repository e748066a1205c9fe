import { useEventListener } from '@vueuse/core'
import { ref, type Ref } from 'vue'
import { onPageScroll } from '@/runtime'
import { glide } from '@/utils/motion'

/** How far below the bar a part of the page may still begin to count as the one in view. */
const REACH = 24

/** Tabs that lead to the parts of a page and follow its scrolling; a part names its tab in `data-section`. */
export function useSections(root: Ref<HTMLElement | null>, tabs: () => string[]) {
  const current = ref(tabs()[0]!)
  const isNavShow = ref(false)
  /** After a tap on a tab the page scrolls past others. */
  let isFollowing = true

  const find = (tab: string) => root.value?.querySelector(`[data-section="${tab}"]`)

  function isReached(tab: string): boolean {
    const section = find(tab)
    if (!section) return false
    return section.getBoundingClientRect().top <= parseFloat(getComputedStyle(section).scrollMarginTop) + REACH
  }

  onPageScroll(top => {
    isNavShow.value = top > 50
    if (isFollowing) current.value = tabs().findLast(isReached) ?? tabs()[0]!
  })
  for (const touch of ['pointerdown', 'wheel'] as const)
    useEventListener(root, touch, () => (isFollowing = true), { passive: true })

  function go(tab: string) {
    isFollowing = false
    current.value = tab
    find(tab)?.scrollIntoView({ behavior: glide() })
  }

  return { current, isNavShow, go }
}
