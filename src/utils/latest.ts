/** Hands over only the newest answer. Every call settles; what a newer one has overtaken ends without a word. */
export function latest() {
  let newest: Promise<unknown>
  return async <T>(work: Promise<T>, use: (answer: T) => unknown): Promise<void> => {
    newest = work
    const [outcome] = await Promise.allSettled([work])
    if (newest !== work) return
    if (outcome.status === 'rejected') throw outcome.reason
    await use(outcome.value)
  }
}
