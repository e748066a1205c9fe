import type { Numeric } from '@/types'
import { failureText } from './failures'

export type Mark = Numeric | string | number | undefined

export interface Memory {
  /** The last try, as long as its outcome isn't known, and how things stood before it. */
  last?: { what?: unknown; before: Mark }
}

/**
 * For what may count only once. `mark` changes when something has: by that a try whose answer got lost is looked up at
 * once, and, where the look-up gets lost as well, before the next try. `what` tells one thing from another that the same
 * mark follows. Gives the answer, if one has come.
 */
export function countsOnce(mark: () => Promise<Mark>, memory: Memory = {}) {
  return async function once<Answer>(send: () => Promise<Answer>, what?: unknown): Promise<Answer | undefined> {
    const before = await mark()
    const { last } = memory
    const hasCounted = last && last.what === what && last.before !== before
    memory.last = hasCounted ? undefined : { what, before }
    if (hasCounted) return undefined
    try {
      const answer = await send()
      memory.last = undefined
      return answer
    } catch (failure) {
      if (failureText(failure)) {
        memory.last = undefined
        throw failure
      }
      const after = await mark().catch(() => {
        throw { msg: '网络异常，暂时查不到结果，请稍后再试' }
      })
      if (after === before) throw failure
      memory.last = undefined
      return undefined
    }
  }
}
