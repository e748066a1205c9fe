import { watch } from 'vue'
import { useRecord } from '@/components/pagedList'
import { usePoll } from '@/components/usePoll'

/**
 * Loads the record that a page shows. As long as `lives` says that the record can still change, loads it anew `pause`
 * milliseconds after each answer. If one of these later requests fails, the page shows no error.
 */
export function useFollowedRecord<T>(load: () => Promise<T | undefined>, lives: (record: T) => boolean, pause = 5000) {
  const followed = useRecord(load)
  const { record, refresh } = followed
  let isFresh = false

  const { polling, start } = usePoll({
    async ask() {
      if (!isFresh) await refresh()
      isFresh = false
    },
    take: () => !!record.value && lives(record.value),
    failed: () => {},
    pause,
  })

  watch(record, found => {
    if (polling.value || !found || !lives(found)) return
    isFresh = true
    start()
  })

  return followed
}
