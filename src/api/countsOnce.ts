import { confirm, hideLoading } from '@/platform/feedback'
import { ofThisSession, thisSession } from '@/store'
import type { Numeric } from '@/types'
import { ALREADY_SENT, failureText, isRefusal, lookUp, optional } from '@/utils/failures'
import { num } from '@/utils/values'

export type Mark = Numeric | string | number | undefined

interface Standing {
  mark: Mark
}

export interface Memory {
  /** The last try, as long as its outcome isn't known, and how things stood before it, if anybody knows. */
  last?: { what?: string; before?: Standing }
}

/** Looks how things stand. A first try doesn't wait for what takes long or fails, unless it couldn't go out either. */
function standings(mark: () => Promise<Mark>) {
  const ask = async (): Promise<Standing> => ({ mark: await mark() })
  const look = () => lookUp(ask)

  async function glance(): Promise<Standing | undefined> {
    const isTheirs = thisSession()
    const looking = ask()
    const standing = await optional(looking)
    return standing || (navigator.onLine && isTheirs()) ? standing : looking
  }

  return { look, glance }
}

/** What is said when nobody can tell what has come of a try. */
export const OUTCOME_UNKNOWN = '网络异常，暂时查不到结果，请稍后再试'
export const outcomeUnknown = () => ({ msg: OUTCOME_UNKNOWN, isUnknown: true })

/**
 * For a change whose answer may get lost, or that an earlier try has brought about: what it changes shows whether it `isMade`,
 * as far as anybody can tell. Gives the answer, if there is one.
 */
export const unlessMade = <Answer>(
  change: Promise<Answer>,
  isMade: () => Promise<boolean | undefined>,
): Promise<Answer | undefined> =>
  change.catch(async failure => {
    const made = await optional(isMade())
    if (made) return undefined
    throw made === undefined && !isRefusal(failure) ? outcomeUnknown() : failure
  })

const question = { title: '提示', text: '上一次操作的结果还不清楚，再试一次可能会重复，是否继续？' }

/**
 * For what may count only once. `mark` changes when it has: by that a try whose answer got lost is looked up at once, and,
 * where the look-up gets lost as well, before the next try. A first try goes out also when nobody can tell in time how
 * things stand. What comes of it without an answer is never known then, so that only the member can say whether to try
 * again. `what` is all that they have chosen or typed. Where they have changed it since, an earlier version may be the one
 * that counts; nothing more is sent then, and `hasCounted` knows the rejection. Gives the answer, if one has come. What one
 * member has begun isn't sent in the name of the next.
 */
export function countsOnce(mark: () => Promise<Mark>, memory: Memory = {}) {
  const { look, glance } = standings(mark)

  return async function once<What, Answer>(
    send: (what: What) => Promise<Answer>,
    what: What,
    pass?: () => boolean,
  ): Promise<Answer | undefined> {
    const text = JSON.stringify(what)
    const sendAsOwn = ofThisSession(send)
    const { last } = memory
    const isCorrected = !!last && last.what !== text

    function settle(): undefined {
      memory.last = undefined
      if (isCorrected) throw { msg: ALREADY_SENT, hasCounted: true }
    }

    if (last && !last.before) {
      hideLoading()
      if (!(await confirm(question, pass))) throw { msg: '请先查看上一次的结果', isUnknown: true }
    }
    const before = await (last?.before ? look() : glance())
    if (last?.before && last.before.mark !== before?.mark) return settle()
    memory.last = { what: isCorrected ? undefined : text, before }
    try {
      const answer = await sendAsOwn(what)
      memory.last = undefined
      return answer
    } catch (failure) {
      if (isRefusal(failure)) {
        memory.last = undefined
        throw failure
      }
      const after = before && (await look().catch(() => undefined))
      if (!after) throw outcomeUnknown()
      if (after.mark === before.mark) throw failure
      return settle()
    }
  }
}

/**
 * For several things, such as the rows of a list or what a form adds: each of them counts once. After a lost answer,
 * `countsOnce` sends no corrected form if the first one has arrived; this sends it as a second one. `mark` is given the
 * thing, so that another one that arrives meanwhile isn't taken for it.
 */
export function eachCountsOnce<Thing = unknown>(mark: (what: Thing) => Promise<Mark>, memory: Memory = {}) {
  return <What extends Thing, Answer>(send: (what: What) => Promise<Answer>, what: What, pass?: () => boolean) => {
    if (memory.last?.what !== JSON.stringify(what)) memory.last = undefined
    return countsOnce(() => mark(what), memory)(send, what, pass)
  }
}

/** Tries whose outcome nobody knows, each with whose it is. The next one may come from a page that was opened anew. */
const unknown = new Map<string, () => boolean>()

/** A refusal that may be due to an earlier try, unlike one of something mistyped. */
const isTaken = (failure: unknown): boolean => isRefusal(failure) && failureText(failure).includes('已')

/**
 * For what the back end itself takes only once, such as a code, so that a further try may go out. `count` grows when it has
 * counted. That may have other reasons, too, so that after a lost answer the same is sent again at once: what never arrived
 * counts then. `what` tells one thing from all others that are sent like this.
 */
export function redeemsOnce(count: () => Promise<number>) {
  const { look, glance } = standings(count)

  return async <What, Answer>(send: (what: What) => Promise<Answer>, what: What): Promise<Answer | undefined> => {
    const text = JSON.stringify(what)
    const sendAsOwn = ofThisSession(send)
    const hadEarlier = !!unknown.get(text)?.()
    const before = await glance()
    async function redeem(): Promise<Answer> {
      const answer = await sendAsOwn(what)
      unknown.delete(text)
      return answer
    }

    try {
      return await redeem()
    } catch (failure) {
      if (isRefusal(failure)) {
        if (!hadEarlier || !isTaken(failure)) throw failure
        throw { msg: `${failureText(failure)}，上一次提交可能已成功，请先查看` }
      }
      unknown.set(text, thisSession())
      const after = before && (await look().catch(() => undefined))
      if (after && num(after.mark) <= num(before.mark)) throw failure
      if (!after) throw outcomeUnknown()
      return redeem().catch(refusal => {
        if (!isTaken(refusal)) throw isRefusal(refusal) ? refusal : outcomeUnknown()
        unknown.delete(text)
        return undefined
      })
    }
  }
}
