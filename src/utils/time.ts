export const delay = (ms: number) => new Promise<void>(resolve => setTimeout(resolve, ms))

/** How long a tap is still meant for what was there before: the second one of two, or an impatient one. */
export const REST = 500

/** Waits for the work, but no longer than the time given. */
export function within(ms: number, work: Promise<unknown>, late: () => void): Promise<void> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => {
      late()
      resolve()
    }, ms)
    work.then(() => resolve(), reject).finally(() => clearTimeout(timer))
  })
}

/** Settles once what has changed is on screen. */
export const nextPaint = () => new Promise<void>(resolve => requestAnimationFrame(() => setTimeout(resolve)))

/** Does what can wait until the app has nothing else to do. */
export const whenIdle = (work: () => unknown): void =>
  void ('requestIdleCallback' in window ? requestIdleCallback(work) : setTimeout(work, 500))
