/**
 * Makes a function that calls `use` only with the answer to the newest request. Once a newer request has begun, the
 * answer or failure of an older one is ignored, and its call just resolves. While `isWelcome` gives true, for instance
 * because there is nothing else to show, an older answer is used until the newest one comes.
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
