import type { ApiResponse, MallResponse } from '@/types'
import { delay } from './time'

/** What a back end says about its refusal; the other text when it says nothing or didn't answer at all. */
export const failureText = (failure: unknown, otherwise = ''): string =>
  (failure as ApiResponse | undefined)?.msg || otherwise

/** Whether a back end has answered and said no, which it may do without a reason. */
export function isRefusal(failure: unknown): boolean {
  const { success, state } = (failure ?? {}) as ApiResponse & MallResponse
  return success === false || !!state || !!failureText(failure)
}

/** Whether a refusal says that something has ended or doesn't exist, which another try won't change. */
export const isGone = (text: string): boolean => /不存在|已(结束|取消|关闭|下架|删除|失效$)/.test(text)

/** Whether it is only the news that an earlier try has counted, so that nothing is left to do. */
export const hasCounted = (failure: unknown): boolean => !!(failure as { hasCounted?: boolean } | undefined)?.hasCounted

/** Whether nobody knows what has come of a try. Then only its own text may be said, and not that it has failed. */
export const isUnknown = (failure: unknown): boolean => !!(failure as { isUnknown?: boolean } | undefined)?.isUnknown

export const OUTCOME_UNKNOWN = '网络异常，暂时查不到结果，请稍后再试'
export const outcomeUnknown = () => ({ msg: OUTCOME_UNKNOWN, isUnknown: true })

/** Whether it only concerns a member who is no longer at this phone. */
export const isFormer = (failure: unknown): boolean => !!(failure as { isFormer?: boolean } | undefined)?.isFormer

export const NETWORK_GONE = '网络异常，请检查网络后重试'

/** For whoever has corrected something after a first try that has arrived. */
export const ALREADY_SENT = '已有一次提交生效，请核对内容'

/** Whether no answer came at all. */
export const isLost = (failure: unknown): boolean =>
  /^request:fail(?! status)/.test((failure as { errMsg?: string } | undefined)?.errMsg ?? '')

/** Nobody waits longer for an answer without which the app can go on. */
export const PATIENCE = 5000

/** Nor longer than this for any other one. */
export const LIMIT = 3 * PATIENCE

/**
 * For an answer without which the next step can't go: asks again when it is slow or lost, and gives up in the end. Never for
 * what makes or takes something, which would count twice.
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

/** For an answer that one can do without: nothing when it takes too long or fails. */
export const optional = <T>(answer: Promise<T>, patience = PATIENCE): Promise<T | undefined> =>
  Promise.race([answer, delay(patience).then(() => undefined)]).catch(failure => void console.error(failure))

/**
 * For what may safely go out again. It counts as done when a look at what it changes shows so, which may also be the reason
 * of a refusal; what the look can't tell, nobody knows. Gives the answer, if there is one.
 */
export const orArrived = <T>(work: Promise<T>, look: () => Promise<boolean | undefined>): Promise<T | undefined> =>
  work.catch(async failure => {
    const hasArrived = await optional(look(), LIMIT)
    if (hasArrived) return undefined
    throw hasArrived === undefined && !isRefusal(failure) ? outcomeUnknown() : failure
  })
