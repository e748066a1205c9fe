import { reactive, shallowRef } from 'vue'
import { toast } from '@/platform/feedback'
import { onLoad, onPullDownRefresh, useLateReturn, usePage } from '@/runtime'
import { lookUp } from '@/utils/failures'
import { latest } from '@/utils/latest'
import { frameFailure, loadFailure } from './usePagedList'

/**
 * One record that fills a page and loads with it; `frame` brings its loading, its failure with the way to try again,
 * or that it is absent. `take` puts what has come where the member can change it, such as into a form. An answer that another
 * one has overtaken never gets there.
 */
export function useRecord<T>(load: () => Promise<T | undefined>, take?: (found: T) => unknown) {
  const record = shallowRef<T>()
  const frame = reactive({ loading: true, noData: false, failure: '', refused: false })
  const newest = latest()
  const page = usePage()
  const returnLate = useLateReturn()
  let choice = 0
  let loads = 0

  /** Asks for it anew, and once more when the answer gets lost. The known one stays until then; rejects when none comes. */
  function renew(isAsked = false, isRetry = false) {
    const chosen = choice
    loads++
    return newest(
      record.value && !isAsked ? lookUp(load) : load(),
      found => {
        // An earlier try has brought it after all, and the member may be at work on it.
        if (isRetry && record.value) return
        if (found) take?.(found)
        record.value = found
        Object.assign(frame, { loading: false, noData: !found, failure: '' })
      },
      () => chosen === choice && !record.value,
    ).finally(() => loads--)
  }

  /** The same for whoever can do without; a member who has asked for a newer one is told when none comes. */
  async function refresh(isAsked = false, isRetry = false) {
    if (page.phase === 'closed') return returnLate()
    try {
      await renew(isAsked, isRetry)
    } catch (error) {
      frame.loading = false
      if (!record.value) Object.assign(frame, { noData: true, ...frameFailure(error) })
      else if (isAsked) toast(loadFailure(error))
    }
  }

  /** Asks once more; of all tries, the first that brings it counts. */
  function retry() {
    Object.assign(frame, { loading: true, noData: false, failure: '' })
    return refresh(false, true)
  }

  /** Starts anew, for instance for another record. */
  function reload() {
    choice++
    record.value = undefined
    return retry()
  }

  /** Shows what the member has just changed. An answer that is still on its way doesn't know of it, and is asked for anew. */
  function change(changes: Partial<T>) {
    record.value = { ...record.value!, ...changes }
    if (loads) void refresh()
  }

  onLoad(() => refresh())
  onPullDownRefresh(() => refresh(true))

  return { record, frame: Object.assign(frame, { onRetry: retry }), reload, refresh, renew, change }
}
