import { useEventListener } from '@vueuse/core'
import { ref, type Ref } from 'vue'
import { onPageScroll } from '@/runtime'
import { glide } from '@/utils/motion'

/** Scrolling highlights a tab this many pixels before its section reaches the place where a tap would bring it. */
const REACH = 24

/** Tabs that scroll to the sections of a page and follow its scrolling. A section names its tab in `data-section`. */
export function useSections(root: Ref<HTMLElement | null>, tabs: () => string[]) {
  const current = ref(tabs()[0]!)
  const isNavShow = ref(false)
  /** False from a tap on a tab until the next touch: sections that the page scrolls past must not change the tab. */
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
