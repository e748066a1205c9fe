import { nextTick } from 'vue'

const LAYER = '.van-popup'

/** What is open, from the lowest to the latest. */
const layers: HTMLElement[] = []
/** What each has been opened with, also those that are closed by now. */
const openers = new WeakMap<Element, HTMLElement | null>()

/** What keys and screen readers are kept from as long. */
const hidden = new Set<HTMLElement>()
let growth: MutationObserver | undefined

/** On its page, or else in the whole app, only the latest layer can be reached, also when more comes to the page. */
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

/** What has opened a layer; when that was part of another one which is closed as well, what has opened that one. */
function openerOf(layer: Element): HTMLElement | null | undefined {
  const opener = openers.get(layer)
  const around = opener?.closest<HTMLElement>(LAYER)
  return around && !layers.includes(around) ? openerOf(around) : opener
}

/** Whether a control stands in a layer, or in what that has opened. */
function comesFrom(layer: HTMLElement, control?: HTMLElement | null): boolean {
  const around = control?.closest(LAYER)
  return !!around && (around === layer || comesFrom(layer, openers.get(around)))
}

function giveBack(layer: HTMLElement, focusVisible: boolean): void {
  const target = openerOf(layer)
  const isFree = () => document.activeElement === document.body || layer.contains(document.activeElement)
  if (!target || !isFree()) return
  // It would bring up the keyboard of a phone.
  if (target.matches('input, textarea') && matchMedia('(pointer: coarse)').matches) return
  const focus = () => target.focus({ preventScroll: true, focusVisible })
  focus()
  if (!target.matches(':disabled')) return
  // It is still at work on what was decided in the layer.
  const work = new MutationObserver(() => {
    if (target.matches(':disabled')) return
    work.disconnect()
    if (isFree()) focus()
  })
  work.observe(target, { attributeFilter: ['disabled'] })
}

/** Lets only a layer that has opened be reached, until the function that it gives is called. */
export function holdLayer(layer: HTMLElement, opener: HTMLElement | null, focusVisible: boolean): () => void {
  // Back from what it has opened itself, it still belongs to what has opened it first.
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
