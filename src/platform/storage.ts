import { owners, type StorageKey } from './storageKeys'

export type { StorageKey }

/** The phone's key-value storage. Values survive as JSON; what can't be read counts as absent. */
export function getStorage<T>(key: StorageKey): T | undefined {
  try {
    return (JSON.parse(localStorage.getItem(key)!) as T) ?? undefined
  } catch {
    return undefined
  }
}

export const setStorage = (key: StorageKey, value: unknown): void =>
  localStorage.setItem(key, JSON.stringify(value ?? null))

export const removeStorage = (key: StorageKey): void => localStorage.removeItem(key)

/** Leaves only what is the phone's. */
export function forgetBelongings(): void {
  for (const [key, owner] of Object.entries(owners)) if (owner !== 'phone') localStorage.removeItem(key)
}
