import { confirm, hideLoading } from '@/platform/feedback'
import { ofThisSession, thisSession } from '@/store'
import type { Numeric } from '@/types'
import { ALREADY_SENT, failureText, hasCounted, isRefusal, lookUp, optional, outcomeUnknown } from '@/utils/failures'
import { isRecord } from '@/utils/values'

interface Standing {
  mark: Numeric | string | number | undefined
}

/** What `sendOnce` notes in a form. */
export interface Sent {
  /**
   * The last try, as long as its outcome isn't known. `what` is the form as JSON; it is missing if an earlier try with
   * other contents may have arrived, too. `before` is the mark from before the try, if it could be looked up.
   */
  lastTry?: { what?: string; before?: Standing }
  hasFailed?: boolean
}

interface Options {
  /** The form from `useKept`. The last try is noted there, so that the form can't count twice after a reload. */
  form?: object
  /**
   * After a lost answer, a form with other contents is sent as a second one, such as another address. Without `several`
   * it is taken for a correction, and isn't sent if the first one has arrived.
   */
  several?: boolean
  /** For what the back end itself takes only once, such as a code: it may be sent again without asking the member. */
  sendsAgain?: boolean
}

/** Leaves out what `sendOnce` has noted in the form: that is neither compared nor sent. */
function withoutSent<What>(what: What): What {
  if (!isRecord(what)) return what
  const told: What & Sent = { ...what }
  delete told.lastTry
  delete told.hasFailed
  return told
}

const question = { title: '提示', text: '上一次操作的结果还不清楚，再试一次可能会重复，是否继续？' }

/** Whether a refusal may mean that an earlier try has arrived: its text then says "already" (已). */
const isTaken = (failure: unknown): boolean => isRefusal(failure) && failureText(failure).includes('已')

/**
 * Gives a function that sends something which may count only once, such as a form. `mark` looks up a value that changes
 * when the form has arrived, such as the number of records. If an answer gets lost, the values from before and after
 * the try tell whether it has arrived. If the value from before isn't known, the member decides whether to try again.
 *
 * The function takes the request to send, all that the member has chosen or typed, and the pass of the tap. It gives
 * the answer, or nothing if the form has arrived but its answer got lost.
 */
export function sendOnce<Thing = unknown>(
  mark: (what: Thing) => Promise<Standing['mark']>,
  { form = {}, several, sendsAgain }: Options = {},
) {
  const sent: Sent = form
  const findStanding = async (what: Thing): Promise<Standing> => ({ mark: await mark(what) })
  const look = (what: Thing) => lookUp(() => findStanding(what))

  /**
   * Looks up the mark before a first try, which goes out without it when that takes long or fails. But if the phone is
   * offline or the session over, the try would fail, too: then the look-up must succeed.
   */
  async function glance(what: Thing): Promise<Standing | undefined> {
    const isTheirs = thisSession()
    const looking = findStanding(what)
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

    /** A try has arrived. After a correction it may be the one with the old contents, so the member has to check. */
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

    // Before the request goes out, or a reload meanwhile would forget the try.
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
    // The mark may have changed for another reason. So send again: if the first try has arrived, this one is refused.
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
