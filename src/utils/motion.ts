/** True when the phone is set to reduce motion. */
export const isCalm = (): boolean => matchMedia('(prefers-reduced-motion: reduce)').matches

/** The `behavior` for scrolling: smooth, unless the phone is set to reduce motion. */
export const glide = (): ScrollBehavior => (isCalm() ? 'auto' : 'smooth')
