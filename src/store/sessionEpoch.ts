let epoch = 0
let session = 0
let logins = 0

/** Grows with every login and logout, so that an answer can tell whether its session is still the present one. */
export const sessionEpoch = (): number => epoch

export function beginSessionEpoch(): void {
  epoch++
  session++
  logins++
}

/** The same member goes on under another token. */
export const renewSessionEpoch = (): void => void epoch++

/** Also without a logout, a member's session may be over. */
export const endSession = (): void => void session++

/** Tells whether the member of now is still the one at this phone. */
export function thisSession(): () => boolean {
  const own = session
  return () => own === session
}

/** Tells whether nobody has logged in or out since. Of a session that the back end has ended, its refusals tell. */
export function thisLogin(): () => boolean {
  const own = logins
  return () => own === logins
}

/** Work for the member of now only: after a login or logout it would go on in somebody else's name. */
export function ofThisSession<Args extends unknown[], T>(work: (...args: Args) => Promise<T>) {
  const isTheirs = thisSession()
  return async (...args: Args): Promise<T> => {
    if (!isTheirs()) throw { msg: '请重新登录', isFormer: true }
    return work(...args)
  }
}
