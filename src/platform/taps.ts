/** What can come or go under a finger. */
const LAYERS = '.van-popup, .van-overlay, nav, .page'
const CARDS = 'article, .van-swipe-cell, [data-row]'
/** It goes on to the page before that, and keeps second taps off itself. */
const BACK = '[aria-label="返回"]'
const CLOSING = '[class*="-leave-active"]'
const PASSING = `${CLOSING}, .van-toast`
/** How long a finger still means what is gone, or has moved. What has opened above it is seen sooner. */
const [GONE, COVERED] = [600, 400]
/** What a fingertip covers. */
const NEAR = 40
/** How long something may take that a tap has set off. */
const WATCH = 30_000

interface Spot {
  thing: Element
  /** On the button, without a countdown. It may come late, or turn into another one. Those of a keyboard do so on purpose. */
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
/** What has lain in its place since, and when that has changed. */
let seen: Spot | undefined
let changedAt = -GONE
let watching: ReturnType<typeof setInterval> | undefined

function spotOf(element: Element): Spot | undefined {
  const thing = element.closest(`${CARDS}, ${LAYERS}`)
  if (!thing || thing.matches('.van-toast')) return undefined
  const button = thing.matches('.van-popup') ? null : element.closest('button')
  return { thing, words: button?.textContent?.replace(/\P{L}/gu, '') }
}

const isSame = (one?: Spot, other?: Spot) => one?.thing === other?.thing && one?.words === other?.words

const isNear = ({ x, y }: Tap, { clientX, clientY }: MouseEvent | Touch) => Math.hypot(clientX - x, clientY - y) < NEAR

/** Notes when something else has come to lie where the last tap was, if only below what is closing. */
function look(): void {
  const there = last && document.elementsFromPoint(last.x, last.y).find(element => !element.closest(PASSING))
  const spot = there && spotOf(there)
  if (!spot || isSame(spot, seen)) return
  seen = spot
  changedAt = performance.now()
}

const isGone = ({ thing }: Spot) =>
  !thing.isConnected || (thing.matches('.van-popup') && !thing.getClientRects().length)

/** Whether a tap was meant for what the last one has met, and something else lies there now. */
function isLate(tap: PointerEvent, spot: Spot | undefined): boolean {
  if (!last?.spot || !isNear(last, tap) || isSame(spot, last.spot) || (tap.target as Element).closest(BACK))
    return false
  // Of a mouse, only a double click is blind.
  if (tap.pointerType === 'mouse' && tap.detail < 2) return false
  const isAbove = !isGone(last.spot) && spot?.thing.closest(LAYERS) !== last.spot.thing.closest(LAYERS)
  return performance.now() - changedAt < (isAbove ? COVERED : GONE)
}

function forget(): void {
  last = undefined
  clearInterval(watching)
}

function watch(tap: Tap): void {
  forget()
  last = tap
  seen = tap.spot
  changedAt = -GONE
  watching = setInterval(() => (performance.now() - tap.at < WATCH ? look() : forget()), 100)
}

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
  if (isLate(tap, spot) || target.closest(CLOSING)) {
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
