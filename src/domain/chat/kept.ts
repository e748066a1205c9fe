import { computed, shallowRef, type WritableComputedRef } from 'vue'
import { getStorage, setStorage } from '@/platform/storage'
import { sessionEpoch } from '@/store'

/** Something of the member's chat with a shop or customer service that outlives its page. It goes with their session. */
export function keptOf<T extends string | unknown[]>(
  key: 'chatTexts' | 'chatUnsent',
  chat: string,
  initial: T,
): WritableComputedRef<T> {
  const epoch = sessionEpoch()
  const ofAll = () => getStorage<Record<string, T>>(key) ?? {}
  const write = (value?: T) => setStorage(key, { ...ofAll(), [chat]: value })

  function keep(value: T) {
    if (epoch !== sessionEpoch()) return
    try {
      write(value.length ? value : undefined)
    } catch {
      // Photos can be larger than the storage.
      write()
    }
  }

  const present = shallowRef(ofAll()[chat] ?? initial)
  return computed({
    get: () => present.value,
    set(value) {
      present.value = value
      keep(value)
    },
  })
}
