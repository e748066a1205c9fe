/** Whether the phone is set to move less. */
export const isCalm = (): boolean => matchMedia('(prefers-reduced-motion: reduce)').matches

/** How a place on the page is scrolled to. */
export const glide = (): ScrollBehavior => (isCalm() ? 'auto' : 'smooth')
