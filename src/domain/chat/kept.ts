import { computed, shallowRef, type WritableComputedRef } from 'vue'
import { getStorage, isWritten, setStorage } from '@/platform/storage'
import { thisSession } from '@/store'

/** A text or list of one chat, such as unsent messages. Kept when its page closes, until the member's session ends. */
export function keptOf<T extends string | unknown[]>(
  key: 'chatTexts' | 'chatUnsent',
  chat: string,
  initial: T,
): WritableComputedRef<T> {
  const isTheirs = thisSession()
  const ofAll = () => getStorage<Record<string, T>>(key) ?? {}

  /** Gives false when the storage doesn't take the value, mostly because it is too large. */
  function write(value: string | unknown[]): boolean {
    setStorage(key, { ...ofAll(), [chat]: value.length ? value : undefined })
    return isWritten(key)
  }

  function keep(value: T) {
    if (!isTheirs() || write(value) || typeof value === 'string') return
    // The list is too large, most likely because of a photo: keeps only the items that fit.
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
