import { nextTick } from 'vue'
import { inTurn } from './inTurn'

const CONTROL = 'a, button, input, textarea, [tabindex]'

/** What the member has used last, and whether by keys. Not every phone gives the focus to a button that is tapped. */
let used: HTMLElement | null = null
let byKeys = false
for (const event of ['focusin', 'click'])
  addEventListener(
    event,
    ({ target }) => {
      used = (target as Element).closest(CONTROL)
      byKeys = !!used?.matches(':focus-visible')
    },
    true,
  )

/** Not needed to start, and there before the first layer has slid in. */
const loadLayers = inTurn(() => import('./layers'))

/**
 * Keeps keys and screen readers inside a layer that opens, until the function that it gives is called. They then go on
 * where they were.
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
