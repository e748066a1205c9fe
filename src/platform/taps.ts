import { delay, REST } from '@/utils/time'

/** The back button ignores double taps itself. Any later tap on it may be meant, to go back another page. */
const BACK = '[aria-label="返回"]'
const CLOSING = '[class*="-leave-active"]'
/** Milliseconds for which taps are ignored on something that has just appeared under the finger. */
const NEW = 333
/** Milliseconds for which the app watches, after a tap, whether something new appears at the same place. */
const WAIT = 10_000
/** Two taps are on the same place if they are at most this many pixels apart. */
const NEAR = 40

/** The last tap that wasn't ignored, and what it hit: a row, a popup, a button or the page. */
let last: { tap: PointerEvent; thing: Element | null } | undefined
/** What is at the place of that tap now. */
let there: Element | null
/** When `there` appeared at that place; 0 if it was there at the tap. */
let cameAt: number
/** True when `there` appeared because something above it is closing. */
let isUncovered: boolean
/** When a tap was last ignored on a `data-final` button, which orders, pays, deletes or draws a prize at once. */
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
  // With a mouse, people see what they click. Only the second click of a double click may hit something unseen.
  if (tap.pointerType === 'mouse' && tap.detail < 2) return false
  look(last.tap)
  if (thingOf(target) === last.thing || target.closest(BACK)) return false
  const isNew = tap.timeStamp - cameAt < NEW
  const final = target.closest<HTMLElement>('[data-final]')
  // An `order` button only leads to the payment page. If a closing popup has uncovered it, the pause `NEW` is enough.
  if (!final || (isUncovered && final.dataset.final === 'order')) return isNew
  // Each ignored tap prolongs the pause: a member who taps on and on doesn't look.
  const isHeld = isNew || tap.timeStamp - heldAt < REST
  if (isHeld) heldAt = tap.timeStamp
  return isHeld
}

/**
 * Ignores taps that the member can't have meant: a second tap on the same place, if something new has appeared there
 * only a moment ago, every tap on something that is closing, and all taps while a page slides out.
 */
function check(tap: PointerEvent): void {
  // A click by keyboard has no place on the screen.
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
