import { nextTick } from 'vue'
import { inTurn } from './inTurn'

const CONTROL = 'a, button, input, textarea, [tabindex]'

/** Whether the browser shows where the focus is, as it does for keys. iPhones before iOS 15.4 can't tell, and throw. */
export function showsFocus(control: Element): boolean {
  try {
    return control.matches(':focus-visible')
  } catch {
    return false
  }
}

/** The control that the member focused or clicked last. A click is enough, since some phones don't focus on a tap. */
let used: HTMLElement | null = null
let byKeys = false
for (const event of ['focusin', 'click'])
  addEventListener(
    event,
    ({ target }) => {
      used = (target as Element).closest(CONTROL)
      byKeys = !!used && showsFocus(used)
    },
    true,
  )

/** Fetched only when the first layer opens, since the start doesn't need it. */
const loadLayers = inTurn(() => import('./layers'))

/**
 * Keeps keys and screen readers inside a layer that opens, such as a popup. The returned function ends this and gives
 * the focus back to the control that opened the layer.
 */
export function holdFocus(find: () => HTMLElement | null | undefined): () => void {
  const [opener, focusVisible] = [used, byKeys]
  let isOver = false
  let release: (() => void) | undefined
  void loadLayers().then(async ({ holdLayer }) => {
    await nextTick()
    const layer = isOver ? undefined : find()
    if (layer) release = holdLayer(layer, opener, focusVisible)
  }, console.error)
  return () => {
    isOver = true
    release?.()
  }
}
