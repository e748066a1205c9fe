const PAUSE = 400
const REACH = 24

let last = { timeStamp: -PAUSE, clientX: 0, clientY: 0, layer: null as Element | null }

/**
 * The second half of a double tap is meant for what the first one has hit: not for the page that has opened in its
 * place, nor for a popup or the ground beside it.
 */
export function passOver(event: MouseEvent): void {
  const { isTrusted, detail, timeStamp, clientX, clientY, target } = event
  // Keys click as well, without a place.
  if (!isTrusted || !detail) return
  const layer = (target as Element).closest('.page, .van-popup, .van-overlay')
  const isSecond =
    timeStamp - last.timeStamp < PAUSE && Math.hypot(clientX - last.clientX, clientY - last.clientY) < REACH
  if (isSecond && layer !== last.layer) {
    event.stopPropagation()
    event.preventDefault()
  } else last = { timeStamp, clientX, clientY, layer }
}
