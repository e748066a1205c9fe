import { confirm, hideLoading } from '@/platform/feedback'
import { ofThisSession, thisSession } from '@/store'
import type { Numeric } from '@/types'
import { ALREADY_SENT, failureText, hasCounted, isRefusal, lookUp, optional, outcomeUnknown } from '@/utils/failures'
import { isRecord } from '@/utils/values'

interface Standing {
  mark: Numeric | string | number | undefined
}

/** What a form knows of its sending. */
export interface Sent {
  /** As long as its outcome isn't known; with how things stood before it, if anybody knows. */
  lastTry?: { what?: string; before?: Standing }
  hasFailed?: boolean
}

interface Options {
  /** The form as `useKept` gives it, so that a reload doesn't let it count twice. */
  form?: object
  /** Of several different things each counts, such as addresses. Otherwise only the first does, however it is corrected. */
  several?: boolean
  /** The back end itself takes it only once, such as a code. After a lost answer it goes out again by itself. */
  sendsAgain?: boolean
}

/** A kept form may be sent as it is: what it knows of its own sending is neither compared nor sent. */
function withoutSent<What>(what: What): What {
  if (!isRecord(what)) return what
  const told: What & Sent = { ...what }
  delete told.lastTry
  delete told.hasFailed
  return told
}

const question = { title: '提示', text: '上一次操作的结果还不清楚，再试一次可能会重复，是否继续？' }

/** A refusal that may be due to an earlier try, unlike one of something mistyped. */
const isTaken = (failure: unknown): boolean => isRefusal(failure) && failureText(failure).includes('已')

/**
 * For what may count only once. `mark` looks up what changes when it has: by that a try whose answer got lost is known at
 * once, or before the next one. Where nobody could tell how things stood, only the member can say whether to try again.
 * `what` is all that they have chosen or typed. Gives the answer, if one has come.
 */
export function sendOnce<Thing = unknown>(
  mark: (what: Thing) => Promise<Standing['mark']>,
  { form = {}, several, sendsAgain }: Options = {},
) {
  const sent: Sent = form
  const ask = async (what: Thing): Promise<Standing> => ({ mark: await mark(what) })
  const look = (what: Thing) => lookUp(() => ask(what))

  /** A first try doesn't wait for what takes long or fails, unless it couldn't go out either. */
  async function glance(what: Thing): Promise<Standing | undefined> {
    const isTheirs = thisSession()
    const looking = ask(what)
    const standing = await optional(looking)
    return standing || (navigator.onLine && isTheirs()) ? standing : looking
  }

  async function attempt<What extends Thing, Answer>(
    send: (what: What) => Promise<Answer>,
    told: What,
    pass?: () => boolean,
  ): Promise<Answer | undefined> {
    const what = withoutSent(told)
    const sendAsOwn = ofThisSession(send)
    const text = JSON.stringify(what)
    if ((several || sendsAgain) && sent.lastTry?.what !== text) sent.lastTry = undefined
    const { lastTry } = sent
    const isCorrected = !!lastTry && lastTry.what !== text

    function settle(): undefined {
      sent.lastTry = undefined
      if (isCorrected) throw { msg: ALREADY_SENT, hasCounted: true }
    }

    if (lastTry && !lastTry.before && !sendsAgain) {
      hideLoading()
      if (!(await confirm(question, pass))) throw { msg: '请先查看上一次的结果', isUnknown: true }
    }
    const known = sendsAgain ? undefined : lastTry?.before
    const before = await (known ? look(what) : glance(what))
    if (known && known.mark !== before?.mark) return settle()

    sent.lastTry = { what: isCorrected ? undefined : text, before }
    try {
      const answer = await sendAsOwn(what)
      sent.lastTry = undefined
      return answer
    } catch (failure) {
      if (isRefusal(failure)) {
        sent.lastTry = undefined
        if (!sendsAgain || !lastTry || !isTaken(failure)) throw failure
        throw { msg: `${failureText(failure)}，上一次提交可能已成功，请先查看` }
      }
      const after = before && (await look(what).catch(() => undefined))
      if (!after) throw outcomeUnknown()
      if (after.mark === before.mark) throw failure
    }
    if (!sendsAgain) return settle()
    // The mark may have changed for another reason. What has arrived is refused now.
    const answer = await sendAsOwn(what).catch(failure => {
      if (!isTaken(failure)) throw isRefusal(failure) ? failure : outcomeUnknown()
      return undefined
    })
    sent.lastTry = undefined
    return answer
  }

  const once: typeof attempt = (send, what, pass) => {
    sent.hasFailed = false
    return attempt(send, what, pass).catch(failure => {
      sent.hasFailed = !hasCounted(failure)
      throw failure
    })
  }
  return once
}
