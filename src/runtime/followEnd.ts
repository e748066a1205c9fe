/** How near to its end, in pixels, more is asked for. */
const NEAR = 50

/** Tells when the end of what scrolls comes into view: once as somebody scrolls there, and at each look besides. */
export function followEnd(reached: (isScrolled: boolean) => unknown) {
  let isAtEnd = false
  return ({ scrollTop, scrollHeight, clientHeight }: HTMLElement, isScrolled: boolean, near = NEAR): void => {
    const was = isScrolled && isAtEnd
    isAtEnd = scrollHeight - scrollTop - clientHeight <= near
    if (isAtEnd && !was) reached(isScrolled)
  }
}
