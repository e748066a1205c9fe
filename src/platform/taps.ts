import { delay, REST } from '@/utils/time'

/** The back button may be tapped again at once, to go back another page. It ignores double taps itself. */
const BACK = '[aria-label="返回"]'
const CLOSING = '[class*="-leave-active"]'
/** Milliseconds for which something that has just appeared under the finger takes no tap. */
const NEW = 333
/** Milliseconds after a tap in which something may still appear because of it. */
const WAIT = 10_000
/** Taps that are at most so many pixels apart count as taps on the same place. */
const NEAR = 40

/** The last tap that was let through, and the thing that it hit. */
let last: { tap: PointerEvent; thing: Element | null } | undefined
/** The thing that lies at the place of that tap now, since when, and whether it appeared below a closing one. */
let there: Element | null
let cameAt: number
let isUncovered: boolean
/** When a tap was last held back from a `data-final` button: one that orders, pays, draws or deletes at once. */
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
  // The button only leads to a cashier. When a popup above it closes, the usual short pause is enough.
  if (!final || (isUncovered && final.dataset.final === 'order')) return isNew
  // Each tap held back prolongs the pause: a member who taps on and on doesn't look.
  const isHeld = isNew || tap.timeStamp - heldAt < REST
  if (isHeld) heldAt = tap.timeStamp
  return isHeld
}

/**
 * Drops taps that the member can't have meant. A second tap on the same place doesn't count if something else has
 * appeared there only a moment ago. A tap on something that is closing never counts.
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
