/** Whether the phone is set to move less. */
export const isCalm = (): boolean => matchMedia('(prefers-reduced-motion: reduce)').matches
