import type { ApiResponse, MallResponse } from '@/types'
import { delay } from './time'

/** The back end's own text about a refusal; `otherwise` when it gave none or didn't answer at all. */
export const failureText = (failure: unknown, otherwise = ''): string =>
  (failure as ApiResponse | undefined)?.msg || otherwise

/**
 * True when a back end has refused, with or without a text that says why. Also true for every other failure with a
 * `msg`, such as `outcomeUnknown()`, which the app throws itself.
 */
export function isRefusal(failure: unknown): boolean {
  const { success, state } = (failure ?? {}) as ApiResponse & MallResponse
  return success === false || !!state || !!failureText(failure)
}

/** Whether a refusal says that something has ended or doesn't exist, which another try won't change. */
export const isGone = (text: string): boolean => /不存在|已(结束|取消|关闭|下架|删除|失效$)/.test(text)

/** True when the failure only says that an earlier request has already succeeded, so that nothing is left to do. */
export const hasCounted = (failure: unknown): boolean => !!(failure as { hasCounted?: boolean } | undefined)?.hasCounted

/** True when it isn't known whether the request has succeeded. Then show the failure's own text, not "failed". */
export const isUnknown = (failure: unknown): boolean => !!(failure as { isUnknown?: boolean } | undefined)?.isUnknown

export const OUTCOME_UNKNOWN = '网络异常，暂时查不到结果，请稍后再试'
export const outcomeUnknown = () => ({ msg: OUTCOME_UNKNOWN, isUnknown: true })

/** True when the failure belongs to a session that is over. Don't show it then: another member may be at the phone. */
export const isFormer = (failure: unknown): boolean => !!(failure as { isFormer?: boolean } | undefined)?.isFormer

export const NETWORK_GONE = '网络异常，请检查网络后重试'

/** Shown when a member has corrected something, but the back end has already accepted the earlier content. */
export const ALREADY_SENT = '已有一次提交生效，请核对内容'

/** Whether no answer came at all. */
export const isLost = (failure: unknown): boolean =>
  /^request:fail(?! status)/.test((failure as { errMsg?: string } | undefined)?.errMsg ?? '')

/** How long the app usually waits, in milliseconds, for an answer that it can do without. */
export const PATIENCE = 5000

/** The longest wait, in milliseconds, for an answer that the next step needs. */
export const LIMIT = 3 * PATIENCE

/**
 * Gets an answer that the next step needs. Sends the request a second time when the answer is slow or lost, and rejects
 * after 15 seconds at most. Never use it for a request that orders, pays or changes something: it could happen twice.
 */
export async function lookUp<T>(ask: () => Promise<T>): Promise<T> {
  const first = ask()
  const isAnswered = first.then(
    () => true,
    failure => !isLost(failure) || delay(2000).then(() => false),
  )
  if (await Promise.race([isAnswered, delay(PATIENCE)])) return first
  const either = Promise.any([first, ask()]).catch(({ errors }: AggregateError) => Promise.reject(errors[1]))
  const timeout = delay(LIMIT - PATIENCE).then(() => Promise.reject({ errMsg: 'request:fail timeout' }))
  return Promise.race([either, timeout])
}

/** Waits for an answer that the caller can do without: gives undefined when it takes too long or fails. */
export const optional = <T>(answer: Promise<T>, patience = PATIENCE): Promise<T | undefined> =>
  Promise.race([answer, delay(patience).then(() => undefined)]).catch(failure => void console.error(failure))

/**
 * For a change that may safely be sent twice. If the request `work` fails, `look` finds out whether the change has been
 * made all the same: by this request, whose answer got lost, or by an earlier one. If so, resolves with undefined. If
 * the answer got lost and `look` can't tell either, rejects with an unknown outcome (`isUnknown`).
 */
export const orArrived = <T>(work: Promise<T>, look: () => Promise<boolean | undefined>): Promise<T | undefined> =>
  work.catch(async failure => {
    const hasArrived = await optional(look(), LIMIT)
    if (hasArrived) return undefined
    throw hasArrived === undefined && !isRefusal(failure) ? outcomeUnknown() : failure
  })
