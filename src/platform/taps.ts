import { delay, REST } from '@/utils/time'

/** It goes on to the page before that, and keeps second taps off itself. */
const BACK = '[aria-label="返回"]'
const CLOSING = '[class*="-leave-active"]'
/** How long what has just come takes no tap. */
const NEW = 333
/** How long something may still come of a tap. */
const WAIT = 10_000
/** What a fingertip covers. */
const NEAR = 40

/** The last tap that counted, and on what. */
let last: { tap: PointerEvent; thing: Element | null } | undefined
/** What lies there by now, since when, and whether something closes above it. */
let there: Element | null
let cameAt: number
let isUncovered: boolean
/** When a tap has last come to nothing on a button that orders, pays, draws or deletes without another question. */
let heldAt = -REST

/** A popup counts as one thing: its buttons pass under the finger while it slides in. */
const thingOf = (element?: Element) =>
  element?.closest('[data-row], .van-popup') ?? element?.closest('button, .page') ?? null

function look({ clientX, clientY }: PointerEvent): void {
  const elements = document.elementsFromPoint(clientX, clientY)
  const lasting = elements.find(element => !element.closest(CLOSING))
  const thing = thingOf(lasting)
  if (thing === there) return
  there = thing
  cameAt = performance.now()
  isUncovered = lasting !== elements[0]
}

async function watch(tap: PointerEvent) {
  while (last?.tap === tap && performance.now() - tap.timeStamp < WAIT) {
    look(tap)
    await delay(50)
  }
  if (last?.tap === tap) last = undefined
}

function isLate(tap: PointerEvent, target: Element): boolean {
  if (!last || Math.hypot(tap.clientX - last.tap.clientX, tap.clientY - last.tap.clientY) > NEAR) return false
  // Of a mouse, only a double click is blind.
  if (tap.pointerType === 'mouse' && tap.detail < 2) return false
  look(last.tap)
  if (thingOf(target) === last.thing || target.closest(BACK)) return false
  const isNew = tap.timeStamp - cameAt < NEW
  const final = target.closest<HTMLElement>('[data-final]')
  // An order leads to its cashier, so that whoever closes a popup above it may tap at once.
  if (!final || (isUncovered && final.dataset.final === 'order')) return isNew
  // Whoever taps on and on doesn't look.
  const isHeld = isNew || tap.timeStamp - heldAt < REST
  if (isHeld) heldAt = tap.timeStamp
  return isHeld
}

/**
 * A tap means what its member has seen. Whoever taps once more at the same place doesn't mean what has come there just now:
 * for a moment it takes none. What is closing takes none at all.
 */
function check(tap: PointerEvent): void {
  // Keys click as well, without a place.
  if (!tap.detail) return
  const target = tap.target as Element
  if (isLate(tap, target) || target.closest(CLOSING) || document.querySelector('.page--leaving')) {
    tap.stopPropagation()
    tap.preventDefault()
  } else {
    there = thingOf(target)
    cameAt = 0
    last = { tap, thing: there }
    void watch(tap)
  }
}

export const guardTaps = () => addEventListener('click', check, true)
