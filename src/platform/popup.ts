import { createApp, h, onScopeDispose, ref, watch, type Component } from 'vue'

const open: (() => void)[] = []

/**
 * Shows a popup over the page until it gives its answer; nothing when it is left without one.
 * The component passes what it doesn't know on to its vant popup.
 */
export function showPopup<T>(popup: Component, props: (answer: (value?: T) => void) => object): Promise<T | undefined> {
  return new Promise(resolve => {
    const show = ref(false)
    const dismiss = () => answer()
    const answer = (value?: T) => {
      if (!show.value) return
      show.value = false
      open.splice(open.indexOf(dismiss), 1)
      resolve(value)
    }
    const host = document.body.appendChild(document.createElement('div'))
    const app = createApp(() =>
      h(popup, {
        closeOnPopstate: false,
        ...props(answer),
        show: show.value,
        'onUpdate:show': dismiss,
        onClosed: () => {
          app.unmount()
          host.remove()
        },
      }),
    )
    open.push(dismiss)
    app.mount(host)
    show.value = true
  })
}

/** For a part of a page that opens without covering it: the back key closes that first. */
export function closeOnBack(isOpen: () => boolean, close: () => void): void {
  const forget = () => open.includes(close) && open.splice(open.indexOf(close), 1)
  watch(isOpen, opened => (opened ? open.push(close) : forget()))
  onScopeDispose(forget)
}

/** Popups that a page draws itself close like at a tap beside them. */
function tapBeside(): boolean {
  const overlays = document.querySelectorAll<HTMLElement>('.van-overlay:not(.van-fade-leave-active)')
  const overlay = [...overlays].findLast(({ offsetWidth }) => offsetWidth)
  overlay?.click()
  return !!overlay
}

/** What the back key does first: leaves the popup on top. False when there is none. */
export function dismissPopup(): boolean {
  const dismiss = open.at(-1)
  dismiss?.()
  return !!dismiss || tapBeside()
}
