/** An element is scrolled to its end when at most this many pixels remain below. */
const NEAR = 50

/**
 * Gives a function that calls `reached` if an element is scrolled to its end. While the member scrolls (`isScrolled`),
 * it calls `reached` only when they arrive at the end, not again while they stay there.
 */
export function followEnd(reached: (isScrolled: boolean) => unknown) {
  let isAtEnd = false
  return ({ scrollTop, scrollHeight, clientHeight }: HTMLElement, isScrolled: boolean, near = NEAR): void => {
    const was = isScrolled && isAtEnd
    isAtEnd = scrollHeight - scrollTop - clientHeight <= near
    if (isAtEnd && !was) reached(isScrolled)
  }
}
