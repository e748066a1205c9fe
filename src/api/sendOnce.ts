import { confirm, hideLoading } from '@/platform/feedback'
import { ofThisSession, thisSession } from '@/store'
import type { Numeric } from '@/types'
import { ALREADY_SENT, failureText, hasCounted, isRefusal, lookUp, optional, outcomeUnknown } from '@/utils/failures'
import { isRecord } from '@/utils/values'

interface Standing {
  mark: Numeric | string | number | undefined
}

/** The fields that `sendOnce` adds to a form. */
export interface SendState {
  /**
   * The last request, as long as nobody knows whether it has succeeded. `what`: its content as JSON, missing if an
   * earlier request with other content may have succeeded, too. `before`: the value that `mark` (see `sendOnce`) gave
   * before the request, missing if `mark` was slow or failed.
   */
  lastTry?: { what?: string; before?: Standing }
  hasFailed?: boolean
}

interface Options {
  /** The form from `useKept`. `sendOnce` notes the last request there, so that a reload can't make it go out twice. */
  form?: object
  /**
   * What to do if an answer got lost and the member then sends other content. True: it is something new, such as a
   * second address, and is sent as well. Otherwise it is a correction, and isn't sent if the first request succeeded.
   */
  several?: boolean
  /**
   * For something that the back end itself accepts only once, such as a coupon code. After a lost answer, the request
   * may then be repeated without asking the member.
   */
  sendsAgain?: boolean
}

/** Leaves out the fields of `SendState`, which `sendOnce` neither compares nor sends. */
function withoutSent<What>(what: What): What {
  if (!isRecord(what)) return what
  const told: What & SendState = { ...what }
  delete told.lastTry
  delete told.hasFailed
  return told
}

const question = { title: '提示', text: '上一次操作的结果还不清楚，再试一次可能会重复，是否继续？' }

/** True for a refusal whose text contains "already" (已): an earlier request may then have succeeded. */
const isTaken = (failure: unknown): boolean => isRefusal(failure) && failureText(failure).includes('已')

/**
 * Gives a function that sends something which must not be carried out twice, such as a form. `mark` looks up a value
 * that changes when a request succeeds, such as the number of records. If an answer gets lost, `sendOnce` calls `mark`
 * again: a new value shows that the request has succeeded. If the earlier value isn't known, the member decides whether
 * to send again.
 *
 * In the returned function, `what` is all that the member has chosen or typed, and `pass` (see `takePass`) tells
 * whether they may still be asked. The result is the answer, or undefined if the request has succeeded without one.
 */
export function sendOnce<Thing = unknown>(
  mark: (what: Thing) => Promise<Standing['mark']>,
  { form = {}, several, sendsAgain }: Options = {},
) {
  const sent: SendState = form
  const findStanding = async (what: Thing): Promise<Standing> => ({ mark: await mark(what) })
  const look = (what: Thing) => lookUp(() => findStanding(what))

  /**
   * Calls `mark` before a request. If that is slow or fails, the request is sent without knowing the value. But if the
   * phone is offline or the session is over, the request would fail, too, so it isn't sent before `mark` succeeds.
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

    /**
     * Called when a request has succeeded but its answer got lost. If the member has corrected the content since, the
     * back end may have the old content. This then throws a text that asks the member to check.
     */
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

    // Noted before the request is sent, so that the app still knows of it after a reload.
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
    // The value of `mark` may have changed for another reason, so the request is sent again. If the first one has
    // succeeded, the back end refuses the second.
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
