import { computed, shallowRef, type WritableComputedRef } from 'vue'
import { getStorage, isWritten, setStorage } from '@/platform/storage'
import { thisSession } from '@/store'

/** Something of the member's chat with a shop or customer service that outlives its page. It goes with their session. */
export function keptOf<T extends string | unknown[]>(
  key: 'chatTexts' | 'chatUnsent',
  chat: string,
  initial: T,
): WritableComputedRef<T> {
  const isTheirs = thisSession()
  const ofAll = () => getStorage<Record<string, T>>(key) ?? {}

  /** False when it is too much for the storage. */
  function write(value: string | unknown[]): boolean {
    setStorage(key, { ...ofAll(), [chat]: value.length ? value : undefined })
    return isWritten(key)
  }

  function keep(value: T) {
    if (!isTheirs() || write(value) || typeof value === 'string') return
    // One photo too many stays out of it, and nothing else.
    const fitting: unknown[] = []
    for (const one of value) if (write([...fitting, one])) fitting.push(one)
    write(fitting)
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
