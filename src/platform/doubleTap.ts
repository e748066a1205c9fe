const PAUSE = 400
const REACH = 24
const LAYERS = '.page, nav, .van-popup, .van-overlay'
const CLOSING = '[class*="-leave-active"]'

let last = { timeStamp: -PAUSE, clientX: 0, clientY: 0, layer: null as Element | null }

/** Of a mouse the browser counts the clicks; of a finger not every browser does. */
function isSecondHalf({ detail, pointerType, timeStamp, clientX, clientY }: PointerEvent): boolean {
  const soon = pointerType === 'mouse' ? detail > 1 : timeStamp - last.timeStamp < PAUSE
  return soon && Math.hypot(clientX - last.clientX, clientY - last.clientY) < REACH
}

/**
 * The second half of a double tap isn't meant for the page or popup that the first one has opened in its place, nor for
 * what lies below a popup that it has closed. What is closing takes no taps at all.
 */
export function passOver(event: PointerEvent): void {
  // Keys click as well, without a place.
  if (!event.isTrusted || !event.detail) return
  const layer = (event.target as Element).closest(LAYERS)
  if (layer?.matches(CLOSING) || (layer && layer !== last.layer && isSecondHalf(event))) {
    event.stopPropagation()
    event.preventDefault()
  } else {
    const { timeStamp, clientX, clientY } = event
    last = { timeStamp, clientX, clientY, layer }
  }
}
