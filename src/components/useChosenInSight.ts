import { type Ref, watchPostEffect } from 'vue'
import { glide } from '@/utils/motion'

/** Scrolls a strip or column of tabs so that the chosen tab is in the middle, as far as possible. */
export function useChosenInSight(strip: Readonly<Ref<HTMLElement | null>>, chosen: () => number): void {
  watchPostEffect(() => {
    const tab = strip.value?.children[chosen()] as HTMLElement | undefined
    if (!tab || !strip.value) return
    const { clientWidth, clientHeight } = strip.value
    const left = tab.offsetLeft - (clientWidth - tab.offsetWidth) / 2
    const top = tab.offsetTop - (clientHeight - tab.offsetHeight) / 2
    strip.value.scrollTo({ left, top, behavior: glide() })
  })
}
