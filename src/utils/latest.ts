/**
 * Hands over only the newest answer. Every call settles; what a newer one has overtaken ends without a word. `isWelcome`
 * lets an earlier answer count until then, for instance while there is nothing else to show.
 */
export function latest() {
  let [asked, used] = [0, 0]
  return async <T>(work: Promise<T>, use: (answer: T) => unknown, isWelcome = () => false): Promise<void> => {
    const turn = ++asked
    const [outcome] = await Promise.allSettled([work])
    const isNewest = turn === asked
    if (outcome.status === 'rejected') {
      if (isNewest) throw outcome.reason
    } else if (isNewest || (turn > used && isWelcome())) {
      used = turn
      await use(outcome.value)
    }
  }
}
