import { type Owner, owners, type StorageKey } from './storageKeys'

export type { StorageKey }

/** Values that couldn't be written, because the storage is blocked or full. They last until the app is closed. */
const unwritten = new Map<StorageKey, string>()

/** Reads a value from the phone's storage; undefined when it is absent or can't be read. */
export function getStorage<T>(key: StorageKey): T | undefined {
  try {
    return (JSON.parse(unwritten.get(key) ?? localStorage.getItem(key)!) as T) ?? undefined
  } catch {
    return undefined
  }
}

/** False when the value of a key couldn't be written, and will be lost when the app is closed. */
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
    // A storage that is blocked holds nothing to remove.
  }
}

export function forgetBelongings(of: Exclude<Owner, 'phone'>): void {
  for (const [key, owner] of Object.entries(owners)) if (owner === of) removeStorage(key as StorageKey)
}
