import { createApp, h, ref, type Component } from 'vue'
import { holdFocus } from './focus'

interface OpenPopup {
  dismiss: () => void
  /** It isn't about the page in view, and so stays when another one opens. */
  stays: boolean
}

const open: OpenPopup[] = []
let visits = 0

/** Tells whether the page in view has been in view ever since; other apps may have covered it. */
export function thisVisit(): () => boolean {
  const own = visits
  return () => own === visits
}

/** Lets one run at a time through, of those that belong to the page in view. What another page waits for is in nobody's way. */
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

/** By itself it would be a button without a name. */
export const quietOverlay: object = { role: undefined, tabindex: undefined }

/**
 * Shows a popup over the page until it gives its answer; nothing when it is left without one. The component passes what it
 * doesn't know on to its vant popup.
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

/** What the back key does first: leaves the popup on top. False when there is none. */
export function dismissPopup(): boolean {
  const top = open.at(-1)
  top?.dismiss()
  return !!top
}

/** Leaves the popups that belong to a page, and what would open there later. */
export function leavePopups(): void {
  visits++
  open.filter(({ stays }) => !stays).forEach(({ dismiss }) => dismiss())
}
