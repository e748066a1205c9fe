import { REST } from '@/utils/time'
import { thisVisit } from './popup'

/** What a fingertip covers. */
const NEAR = 40
/** A tap on a label brings another one for what it names. */
const SAME = 30

let last: { tap: MouseEvent; isHere: () => boolean } | undefined
/** Until when a tap comes to nothing, and until when more of them may prolong that. */
let [until, latest] = [0, 0]
const prolong = () => (until = Math.min(latest, Date.now() + 2 * REST))

/**
 * Something has gone from under the finger, or has moved there. Whoever taps at that place once more still means what they
 * have tapped: for a moment it comes to nothing.
 */
export function keepOff(): void {
  latest = Date.now() + 4 * REST
  prolong()
}

/** The member has just shown that they mean what lies there now. */
export const letTap = () => void (until = 0)

/** On the same page, at the same place. Keys have none. */
function isRepeated({ detail, timeStamp, clientX, clientY }: MouseEvent): boolean {
  if (!last?.isHere() || !detail) return false
  const { tap } = last
  return timeStamp - tap.timeStamp > SAME && Math.hypot(clientX - tap.clientX, clientY - tap.clientY) < NEAR
}

addEventListener(
  'click',
  tap => {
    if (Date.now() < until && isRepeated(tap)) {
      tap.stopPropagation()
      tap.preventDefault()
      prolong()
    }
    last = { tap, isHere: thisVisit() }
  },
  true,
)
