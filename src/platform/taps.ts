import { REST } from '@/utils/time'

/** What can come or go under a finger. */
const THINGS = 'article, .van-swipe-cell, .van-popup, .van-overlay, nav, .page'
const CARDS = 'article, .van-swipe-cell'
const CLOSING = '[class*="-leave-active"]'
/** What a fingertip covers. */
const NEAR = 40
/** How long something may take that a tap has set off. */
const WATCH = 30_000

interface Spot {
  thing: Element
  /** On the button, without a countdown. A card stays when its button turns into another one. */
  words?: string
}

interface Tap {
  x: number
  y: number
  at: number
  spot: Spot | undefined
}

/** The last tap that counted. */
let last: Tap | undefined
/** What has lain in its place since. */
let seen: Spot | undefined
/** Until when a tap there was meant for what has lain there before, and until when more of them may prolong that. */
let [until, latest] = [0, 0]
let watching: ReturnType<typeof setInterval> | undefined

function spotOf(element: Element | null): Spot | undefined {
  const thing = element?.closest(THINGS)
  if (!thing || thing.matches('.van-toast')) return undefined
  const button = thing.matches(CARDS) ? element!.closest('button') : null
  return { thing, words: button?.textContent?.replace(/[\d:]/g, '') }
}

const isSame = (one?: Spot, other?: Spot) => one?.thing === other?.thing && one?.words === other?.words

const isNear = ({ x, y }: Tap, { clientX, clientY }: MouseEvent | Touch) => Math.hypot(clientX - x, clientY - y) < NEAR

/** Notes when something else has come to lie where the last tap was. */
function look(): void {
  const spot = last && spotOf(document.elementFromPoint(last.x, last.y))
  if (!spot || isSame(spot, seen)) return
  seen = spot
  // It takes that long to see it, and to keep the finger back.
  until = performance.now() + REST
  latest = until + 2 * REST
}

function forget(): void {
  last = undefined
  clearInterval(watching)
}

function watch(tap: Tap): void {
  forget()
  last = tap
  seen = tap.spot
  until = 0
  watching = setInterval(() => (performance.now() - tap.at < WATCH ? look() : forget()), 100)
}

/** Whether the member goes on tapping at one place. Of a mouse, only a double click is blind. */
const isRepeated = (tap: PointerEvent) => !!last && isNear(last, tap) && (tap.pointerType !== 'mouse' || tap.detail > 1)

/**
 * A tap means what its member has seen there. Whoever taps once more at the same place doesn't mean the page, popup or card
 * that has come there just now: for a moment it comes to nothing. What is closing takes no taps at all.
 */
function check(tap: PointerEvent): void {
  // Keys click as well, without a place.
  if (!tap.isTrusted || !tap.detail) return
  look()
  const target = tap.target as Element
  const spot = spotOf(target)
  const now = performance.now()
  const isLate = isRepeated(tap) && now < until && !isSame(spot, last!.spot)
  if (isLate) until = Math.min(latest, now + REST)
  if (isLate || target.closest(CLOSING)) {
    tap.stopPropagation()
    tap.preventDefault()
  } else watch({ x: tap.clientX, y: tap.clientY, at: tap.timeStamp, spot })
}

export function guardTaps(): void {
  addEventListener('click', check, true)
  // Whoever scrolls or pushes something aside looks at it.
  const follow = ({ changedTouches: [touch] }: TouchEvent) => last && !isNear(last, touch!) && forget()
  addEventListener('touchmove', follow, { passive: true, capture: true })
  addEventListener('wheel', forget, { passive: true, capture: true })
}
