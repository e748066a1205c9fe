import { REST } from '@/utils/time'

/** Half of what a fingertip covers. */
const NEAR = 24
/** A tap on a label brings another one for what it names. */
const SAME = 30

let last: MouseEvent | undefined
let until = 0

/**
 * Something has gone from under the finger, or has moved there. Whoever taps at that place once more still means what they
 * have tapped: for a moment it comes to nothing.
 */
export function keepOff(): void {
  until = Date.now() + 2 * REST
}

/** Keys have no place. */
const isRepeated = (tap: MouseEvent) =>
  tap.detail > 0 &&
  !!last &&
  tap.timeStamp - last.timeStamp > SAME &&
  Math.hypot(tap.clientX - last.clientX, tap.clientY - last.clientY) < NEAR

addEventListener(
  'click',
  tap => {
    if (Date.now() < until && isRepeated(tap)) {
      tap.stopPropagation()
      tap.preventDefault()
      keepOff()
    }
    last = tap
  },
  true,
)
