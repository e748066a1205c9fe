import { type Ref, watchPostEffect } from 'vue'

/** Brings the chosen one of some tabs to the middle of their strip, as far as that scrolls. */
export function useChosenInSight(strip: Readonly<Ref<HTMLElement | null>>, chosen: () => number): void {
  watchPostEffect(() => {
    const tab = strip.value?.children[chosen()] as HTMLElement | undefined
    const left = tab && tab.offsetLeft - (strip.value!.clientWidth - tab.offsetWidth) / 2
    strip.value?.scrollTo({ left, behavior: 'smooth' })
  })
}
