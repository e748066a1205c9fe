import { ofThisSession } from '@/store'
import type { Numeric } from '@/types'
import { failureText } from '@/utils/failures'

export type Mark = Numeric | string | number | undefined

export interface Memory {
  /** The last try, as long as its outcome isn't known, and how things stood before it. */
  last?: { what?: string; before: Mark }
}

/**
 * For what may count only once. `mark` changes when it has: by that a try whose answer got lost is looked up at once, and,
 * where the look-up gets lost as well, before the next try. `what` is all that the member has chosen or typed. Where they
 * have changed it since, an earlier version may be the one that counts; nothing more is sent then, and `hasCounted` knows
 * the rejection. Gives the answer, if one has come. What one member has begun isn't sent in the name of the next.
 */
export function countsOnce(mark: () => Promise<Mark>, memory: Memory = {}) {
  return async function once<What, Answer>(
    send: (what: What) => Promise<Answer>,
    what: What,
  ): Promise<Answer | undefined> {
    const text = JSON.stringify(what)
    const sendAsOwn = ofThisSession(send)
    const before = await mark()
    const { last } = memory
    const isCorrected = !!last && last.what !== text

    function settle(): undefined {
      memory.last = undefined
      if (isCorrected) throw { msg: '已有一次提交生效，请核对内容', hasCounted: true }
    }

    if (last && last.before !== before) return settle()
    memory.last = { what: isCorrected ? undefined : text, before }
    try {
      const answer = await sendAsOwn(what)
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
      return settle()
    }
  }
}

/** For several things that the same mark follows, such as the rows of a list: each of them counts once. */
export function eachCountsOnce(mark: () => Promise<Mark>, memory: Memory = {}) {
  const once = countsOnce(mark, memory)
  return <What, Answer>(send: (what: What) => Promise<Answer>, what: What) => {
    if (memory.last?.what !== JSON.stringify(what)) memory.last = undefined
    return once(send, what)
  }
}
