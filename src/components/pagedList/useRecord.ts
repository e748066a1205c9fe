import { reactive, shallowRef } from 'vue'
import { toast } from '@/platform/feedback'
import { onLoad, onPullDownRefresh, useLateReturn, usePage } from '@/runtime'
import { lookUp } from '@/utils/failures'
import { latest } from '@/utils/latest'
import { frameFailure, loadFailure } from './usePagedList'

/**
 * Loads the one record that a page shows. Bind `frame` to `LQPageList`, which then shows that the record is loading,
 * has failed (with a button to try again) or doesn't exist. `take` is called with each record before the page shows it,
 * for instance to fill a form.
 */
export function useRecord<T>(load: () => Promise<T | undefined>, take?: (found: T) => unknown) {
  const record = shallowRef<T>()
  const frame = reactive({ loading: true, noData: false, failure: '', refused: false })
  const newest = latest()
  const page = usePage()
  const returnLate = useLateReturn()
  let choice = 0
  let loads = 0

  /**
   * Loads the record anew. The old one stays on the screen until the answer comes. Rejects if the request fails. If the
   * answer is slow or lost, the request is sent a second time. This isn't done while the page shows no record, or if
   * the member has pulled the page down (`isAsked`): the member can then try again.
   */
  function renew(isAsked = false, isRetry = false) {
    const chosen = choice
    loads++
    return newest(
      record.value && !isAsked ? lookUp(load) : load(),
      found => {
        // An earlier request has brought the record meanwhile. It stays, since the member may already be editing it.
        if (isRetry && record.value) return
        if (found) take?.(found)
        record.value = found
        Object.assign(frame, { loading: false, noData: !found, failure: '' })
      },
      () => chosen === choice && !record.value,
    ).finally(() => loads--)
  }

  /** Like `renew`, but never rejects. A member who has pulled the page down (`isAsked`) is told of a failure. */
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

  /** Tries again to load the record. The first answer that comes counts, even one to an earlier request. */
  function retry() {
    Object.assign(frame, { loading: true, noData: false, failure: '' })
    return refresh(false, true)
  }

  /** Takes the record off the screen at once, then loads it anew or loads another one. */
  function reload() {
    choice++
    record.value = undefined
    return retry()
  }

  /** Shows the member's changes at once. If an answer is on its way, it may lack them, so the record loads again. */
  function change(changes: Partial<T>) {
    record.value = { ...record.value!, ...changes }
    if (loads) void refresh()
  }

  onLoad(() => refresh())
  onPullDownRefresh(() => refresh(true))

  return { record, frame: Object.assign(frame, { onRetry: retry }), reload, refresh, renew, change }
}
