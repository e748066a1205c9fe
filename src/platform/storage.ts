import { type Owner, owners, type StorageKey } from './storageKeys'

export type { StorageKey }

/** What the phone doesn't write, because its storage is blocked or full: the app knows it for as long as it runs. */
const unwritten = new Map<StorageKey, string>()

/** The phone's key-value storage. Values survive as JSON; what can't be read counts as absent. */
export function getStorage<T>(key: StorageKey): T | undefined {
  try {
    return (JSON.parse(unwritten.get(key) ?? localStorage.getItem(key)!) as T) ?? undefined
  } catch {
    return undefined
  }
}

/** Whether what is set for a key outlives the app. */
export const isWritten = (key: StorageKey): boolean => !unwritten.has(key)

export function setStorage(key: StorageKey, value: unknown): void {
  const text = JSON.stringify(value ?? null)
  try {
    localStorage.setItem(key, text)
    unwritten.delete(key)
  } catch {
    unwritten.set(key, text)
  }
}

export function removeStorage(key: StorageKey): void {
  unwritten.delete(key)
  try {
    localStorage.removeItem(key)
  } catch {
    // Then there is nothing in it either.
  }
}

export function forgetBelongings(of: Exclude<Owner, 'phone'>): void {
  for (const [key, owner] of Object.entries(owners)) if (owner === of) removeStorage(key as StorageKey)
}
