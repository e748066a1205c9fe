/** Grows with every login and logout, and when a link or another tab gives the same member a new token. */
let epoch = 0
/** Grows with every login and logout, and when the back end has ended the session. */
let session = 0
/** Grows with every login and logout only. */
let logins = 0

/**
 * Compare this number before a request and after its answer. If it has changed, the answer belongs to a former token
 * and must be dropped. To learn whether the member is still the same, use `thisSession` or `thisLogin`.
 */
export const sessionEpoch = (): number => epoch

/** Call this at every login and logout. */
export function beginSessionEpoch(): void {
  epoch++
  session++
  logins++
}

/** Call this when a link or another tab gives the same member a new token. For `thisSession`, the session goes on. */
export const renewSessionEpoch = (): void => void epoch++

/** Call this when the back end has ended the session. Nobody has logged out, so `thisLogin` stays true. */
export const endSession = (): void => void session++

/** For work in the member's name. Gives a function that tells later whether the present session still goes on. */
export function thisSession(): () => boolean {
  const own = session
  return () => own === session
}

/**
 * For messages to the member. Gives a function that tells later whether nobody has logged in or out since. It stays
 * true when the back end ends the session, so that the member still gets the message that explains this.
 */
export function thisLogin(): () => boolean {
  const own = logins
  return () => own === logins
}

/**
 * Wraps `work` in a function that rejects once the present session is over. Otherwise the former member's photos could
 * be sent in the name of somebody who has logged in since. Call `ofThisSession` before the first `await`.
 */
export function ofThisSession<Args extends unknown[], T>(work: (...args: Args) => Promise<T>) {
  const isTheirs = thisSession()
  return async (...args: Args): Promise<T> => {
    if (!isTheirs()) throw { msg: '请重新登录', isFormer: true }
    return work(...args)
  }
}
