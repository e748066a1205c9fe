export const delay = (ms: number) => new Promise<void>(resolve => setTimeout(resolve, ms))

/** Milliseconds for which some buttons ignore taps, since these may be meant for what was on the screen before. */
export const REST = 500

/** Waits for the work. If it takes longer than `ms` milliseconds, calls `late` and resolves without it. */
export function within(ms: number, work: Promise<unknown>, late: () => void): Promise<void> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => {
      late()
      resolve()
    }, ms)
    work.then(() => resolve(), reject).finally(() => clearTimeout(timer))
  })
}

/** Resolves when the changes made so far are on screen. */
export const nextPaint = () => new Promise<void>(resolve => requestAnimationFrame(() => setTimeout(resolve)))

/** Puts work off until the app has nothing else to do. */
export const whenIdle = (work: () => unknown): void =>
  void ('requestIdleCallback' in window ? requestIdleCallback(work) : setTimeout(work, 500))
