import { reactive, shallowRef } from 'vue'
import { latest } from '@/utils/latest'
import { loadFailure } from './usePagedList'

/** One record that fills a page; `frame` brings its loading, its failure with the way to try again, or that it is absent. */
export function useRecord<T>(load: () => Promise<T | undefined>) {
  const record = shallowRef<T>()
  const frame = reactive({ loading: true, noData: false, failure: '' })
  const newest = latest()

  async function reload() {
    Object.assign(frame, { loading: true, noData: false, failure: '' })
    try {
      record.value = await newest(load())
      frame.noData = !record.value
    } catch (error) {
      Object.assign(frame, { noData: true, failure: loadFailure(error) })
    }
    frame.loading = false
  }

  return { record, frame: Object.assign(frame, { onRetry: reload }), reload }
}
