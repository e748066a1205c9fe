import type { Numeric } from '@/types'
import { failureText } from './failures'

export type Mark = Numeric | string | number | undefined

/**
 * For what may count only once. `mark` changes when something has: by that a try whose answer got lost is looked up at
 * once, and, where the look-up gets lost as well, before the next try. `what` tells one thing from another that the same
 * mark follows. Gives the answer, if one has come.
 */
export function countsOnce(mark: () => Promise<Mark>) {
  /** The last try, as long as its outcome isn't known, and how things stood before it. */
  let doubtful: { what?: unknown; before: Mark } | undefined

  return async function once<Answer>(send: () => Promise<Answer>, what?: unknown): Promise<Answer | undefined> {
    const before = await mark()
    const hasCounted = doubtful && doubtful.what === what && doubtful.before !== before
    doubtful = undefined
    if (hasCounted) return undefined
    try {
      return await send()
    } catch (failure) {
      if (failureText(failure)) throw failure
      doubtful = { what, before }
      const after = await mark().catch(() => {
        throw { msg: '网络异常，暂时查不到结果，请稍后再试' }
      })
      if (after === before) throw failure
      doubtful = undefined
      return undefined
    }
  }
}
