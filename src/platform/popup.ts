import { createApp, h, ref, type Component } from 'vue'
import { holdFocus } from './focus'

interface OpenPopup {
  dismiss: () => void
  /** The popup has nothing to do with the page in view, and stays open when another page opens. */
  stays: boolean
}

const open: OpenPopup[] = []
let visits = 0

/** Gives a function that returns true until another page of this app comes into view. */
export function thisVisit(): () => boolean {
  const own = visits
  return () => own === visits
}

/** Makes a function that ignores further calls while it runs, unless another page has come into view meanwhile. */
export function oncePerVisit<Args extends unknown[], Result>(
  work: (isHere: () => boolean, ...args: Args) => Promise<Result>,
): (...args: Args) => Promise<Result | undefined> {
  let isUnderWay = () => false
  return async (...args) => {
    if (isUnderWay()) return undefined
    const isHere = (isUnderWay = thisVisit())
    try {
      return await work(isHere, ...args)
    } finally {
      if (isUnderWay === isHere) isUnderWay = () => false
    }
  }
}

/** Props for the overlay of a popup. Without them, vant makes it a button, but gives it no name for screen readers. */
export const quietOverlay: object = { role: undefined, tabindex: undefined }

/**
 * Shows a popup over the page and waits for its answer; gives undefined when it is closed without one. The component
 * must pass all props that it doesn't declare itself, such as `show`, on to its vant popup.
 */
export function showPopup<T>(
  popup: Component,
  props: (answer: (value?: T) => void) => object,
  { stays = false }: { stays?: boolean } = {},
): Promise<T | undefined> {
  return new Promise(resolve => {
    const show = ref(false)
    const opened = { dismiss: () => answer(), stays }
    const answer = (value?: T) => {
      if (!show.value) return
      show.value = false
      open.splice(open.indexOf(opened), 1)
      giveBack()
      resolve(value)
    }
    const host = document.body.appendChild(document.createElement('div'))
    const app = createApp(() =>
      h(popup, {
        closeOnPopstate: false,
        overlayProps: quietOverlay,
        tabindex: -1,
        ...props(answer),
        show: show.value,
        'onUpdate:show': opened.dismiss,
        onClosed: () => {
          app.unmount()
          host.remove()
        },
      }),
    )
    open.push(opened)
    app.mount(host)
    show.value = true
    const giveBack = holdFocus(() => host.querySelector<HTMLElement>('.van-popup'))
  })
}

/** Closes the topmost popup, which the back key does first. Gives false when there is none. */
export function dismissPopup(): boolean {
  const top = open.at(-1)
  top?.dismiss()
  return !!top
}

/** Closes the popups of a page when another page comes into view. Those that are still being fetched won't open. */
export function leavePopups(): void {
  visits++
  open.filter(({ stays }) => !stays).forEach(({ dismiss }) => dismiss())
}
