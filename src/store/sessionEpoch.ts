/** Grows with every login and logout, and when the same member goes on under another token. */
let epoch = 0
/** Grows with every login and logout, and when the back end has ended the session. */
let session = 0
/** Grows with every login and logout only. */
let logins = 0

/**
 * For the answer to a request: if the number has changed since the request was sent, the answer belongs to a former
 * token and must be dropped. To learn whether the member is still the same, use `thisSession` or `thisLogin`.
 */
export const sessionEpoch = (): number => epoch

/** For every login and logout. */
export function beginSessionEpoch(): void {
  epoch++
  session++
  logins++
}

/** For the same member under another token: `thisSession` and `thisLogin` stay true. */
export const renewSessionEpoch = (): void => void epoch++

/** For a session that the back end has ended: nobody has logged out, so `thisLogin` stays true. */
export const endSession = (): void => void session++

/**
 * For work in the member's name. Gives a function that tells later whether the present session still goes on: false
 * after a login or logout, and once the back end has ended the session.
 */
export function thisSession(): () => boolean {
  const own = session
  return () => own === session
}

/**
 * For what the member has to be told. Gives a function that tells later whether nobody has logged in or out since. It
 * stays true when the back end ends the session, so that the member still hears why.
 */
export function thisLogin(): () => boolean {
  const own = logins
  return () => own === logins
}

/**
 * Gives `work` back as a function that rejects once the present session is over. Call `ofThisSession` before the first
 * wait: after it, the next member may have logged in, and the photos of the former one would go out in their name.
 */
export function ofThisSession<Args extends unknown[], T>(work: (...args: Args) => Promise<T>) {
  const isTheirs = thisSession()
  return async (...args: Args): Promise<T> => {
    if (!isTheirs()) throw { msg: '请重新登录', isFormer: true }
    return work(...args)
  }
}
