/** From how many pixels above the end a list counts as scrolled to its end. */
const NEAR = 50

/**
 * Gives a function that checks whether an element is scrolled to its end, and then calls `reached`: once when the
 * member scrolls there, and at every check without scrolling.
 */
export function followEnd(reached: (isScrolled: boolean) => unknown) {
  let isAtEnd = false
  return ({ scrollTop, scrollHeight, clientHeight }: HTMLElement, isScrolled: boolean, near = NEAR): void => {
    const was = isScrolled && isAtEnd
    isAtEnd = scrollHeight - scrollTop - clientHeight <= near
    if (isAtEnd && !was) reached(isScrolled)
  }
}
