import { delay } from '@/utils/time'

/** What can come or go under a finger. */
const LAYERS = '.van-popup, .van-overlay, nav, .page'
const CARDS = 'article, .van-swipe-cell, [data-row]'
const CLOSING = '[class*="-leave-active"]'
const TOAST = '.van-toast'
/** It goes on to the page before that, and keeps second taps off itself. */
const BACK = '[aria-label="返回"]'
/** How long a finger still means what is gone, or has moved. What has opened above it is seen sooner. */
const [GONE, COVERED] = [600, 400]
/** Whoever taps on and on doesn't look: how long after a tap that has come to nothing the next one does, too. */
const HELD = 450
/** What a fingertip covers. */
const NEAR = 40

interface Spot {
  thing?: Element | null
  /** On the button, without a countdown. It may come late, or turn into another one. Those of a keyboard do so on purpose. */
  words?: string
}

/** The last tap that counted, and what it has met. */
let last: (Spot & { tap: PointerEvent }) | undefined
/** What has lain in its place since, and when that has changed. */
let seen: Spot
let changedAt: number
/** When a tap has last come to nothing. */
let heldAt = -HELD

function spotOf(element: Element): Spot {
  const thing = element.closest(`${CARDS}, ${LAYERS}`)
  if (thing?.matches(TOAST)) return {}
  const button = thing?.matches('.van-popup') ? null : element.closest('button')
  return { thing, words: button?.textContent?.replace(/\P{L}/gu, '') }
}

const isSame = (one: Spot, other: Spot) => one.thing === other.thing && one.words === other.words

const isNear = (one: PointerEvent, other: PointerEvent | Touch) =>
  Math.hypot(other.clientX - one.clientX, other.clientY - one.clientY) < NEAR

/** Notes when something else has come to lie where the last tap was, if only below what is closing. */
function look({ clientX, clientY }: PointerEvent): void {
  const there = document.elementsFromPoint(clientX, clientY).find(element => !element.closest(`${CLOSING}, ${TOAST}`))
  const spot = there ? spotOf(there) : {}
  if (!spot.thing || isSame(spot, seen)) return
  seen = spot
  changedAt = performance.now()
}

const isGone = (thing: Element) =>
  !thing.isConnected || (!!thing.closest('.van-popup, .van-overlay') && !thing.getClientRects().length)

/** Whether a tap was meant for what the last one has met, and something else lies there now. */
function isLate(tap: PointerEvent, spot: Spot): boolean {
  if (!last?.thing || !isNear(last.tap, tap)) return false
  // Of a mouse, only a double click is blind.
  if (tap.pointerType === 'mouse' && tap.detail < 2) return false
  look(last.tap)
  if (isSame(spot, last) || (tap.target as Element).closest(BACK)) return false
  const isAbove = !isGone(last.thing) && spot.thing?.closest(LAYERS) !== last.thing.closest(LAYERS)
  return tap.timeStamp - changedAt < (isAbove ? COVERED : GONE) || tap.timeStamp - heldAt < HELD
}

/** Looks for half a minute, in which a tap may still set something off. */
async function watch(tap: PointerEvent) {
  for (let looks = 0; looks < 300; looks++) {
    await delay(100)
    if (last?.tap !== tap) return
    look(tap)
  }
  last = undefined
}

/**
 * A tap means what its member has seen there. Whoever taps once more at the same place doesn't mean the page, popup or card
 * that has come there just now: for a moment it comes to nothing. What is closing takes no taps at all.
 */
function check(tap: PointerEvent): void {
  // Keys click as well, without a place.
  if (!tap.isTrusted || !tap.detail) return
  const target = tap.target as Element
  const spot = spotOf(target)
  if (isLate(tap, spot) || target.closest(CLOSING) || document.querySelector('.page--leaving')) {
    heldAt = tap.timeStamp
    tap.stopPropagation()
    tap.preventDefault()
  } else if (spot.thing) {
    // Who taps in vain while something loads still means what they tapped before.
    last = { ...spot, tap }
    seen = spot
    changedAt = -GONE
    void watch(tap)
  }
}

export function guardTaps(): void {
  addEventListener('click', check, true)
  // Whoever scrolls or pushes something aside looks at it.
  const follow = ({ changedTouches: [touch] }: TouchEvent) => {
    if (last && !isNear(last.tap, touch!)) last = undefined
  }
  addEventListener('touchmove', follow, { passive: true, capture: true })
}
