import { nextTick } from 'vue'

const LAYER = '.van-popup'

/** The open layers, such as popups. The one that opened last comes last. */
const layers: HTMLElement[] = []
/** The control that the member used to open each layer, also for layers that are closed by now. */
const openers = new WeakMap<Element, HTMLElement | null>()

/** The elements that are `inert` while a layer is open, so that keys and screen readers can't reach them. */
const hidden = new Set<HTMLElement>()
let growth: MutationObserver | undefined

/** Makes everything around the newest layer inert: on the layer's page or, if it has none, in the whole app. */
function hideRest(): void {
  growth ??= new MutationObserver(hideRest)
  growth.disconnect()
  const rest = new Set<HTMLElement>()
  for (const [ground, top] of new Map(layers.map(layer => [layer.closest('.page') ?? document.body, layer])))
    for (let part = top; part !== ground && part.parentElement; part = part.parentElement) {
      growth.observe(part.parentElement, { childList: true })
      for (const other of part.parentElement.children as HTMLCollectionOf<HTMLElement>)
        if (other !== part && !other.matches('.van-overlay') && !other.querySelector(':scope > .van-toast'))
          rest.add(other)
    }
  for (const part of hidden) {
    if (rest.has(part)) continue
    part.inert = false
    hidden.delete(part)
  }
  for (const part of rest) {
    if (part.inert) continue
    part.inert = true
    hidden.add(part)
  }
}

/**
 * The control that opened a layer. If that control is inside a second layer that has closed, gives the control that
 * opened the second layer.
 */
function openerOf(layer: Element): HTMLElement | null | undefined {
  const opener = openers.get(layer)
  const around = opener?.closest<HTMLElement>(LAYER)
  return around && !layers.includes(around) ? openerOf(around) : opener
}

/** True when a control is inside the layer, or inside a second layer that was opened from this layer. */
function comesFrom(layer: HTMLElement, control?: HTMLElement | null): boolean {
  const around = control?.closest(LAYER)
  return !!around && (around === layer || comesFrom(layer, openers.get(around)))
}

function giveBack(layer: HTMLElement, focusVisible: boolean): void {
  const target = openerOf(layer)
  const isFree = () => document.activeElement === document.body || layer.contains(document.activeElement)
  if (!target || !isFree()) return
  // On a phone, focus on a field would bring up the keyboard.
  if (target.matches('input, textarea') && matchMedia('(pointer: coarse)').matches) return
  const focus = () => target.focus({ preventScroll: true, focusVisible })
  focus()
  if (!target.matches(':disabled')) return
  // The button is disabled while the work that it has started runs. It gets the focus when the work is done.
  const work = new MutationObserver(() => {
    if (target.matches(':disabled')) return
    work.disconnect()
    if (isFree()) focus()
  })
  work.observe(target, { attributeFilter: ['disabled'] })
}

/** Keeps keys and screen readers inside a layer that has opened, until the returned function is called. */
export function holdLayer(layer: HTMLElement, opener: HTMLElement | null, focusVisible: boolean): () => void {
  // A layer may show again when a second layer, which was opened from it, has closed. Its opener then stays the same.
  if (!comesFrom(layer, opener)) openers.set(layer, opener)
  layers.push(layer)
  hideRest()
  if (!layer.contains(document.activeElement)) layer.focus({ preventScroll: true, focusVisible })
  return () => {
    layers.splice(layers.indexOf(layer), 1)
    hideRest()
    void nextTick(() => giveBack(layer, focusVisible))
  }
}
