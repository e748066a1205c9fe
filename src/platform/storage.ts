/** The phone's key-value storage. Values survive as JSON; what can't be read counts as absent. */
export function getStorage<T>(key: string): T | undefined {
  try {
    return (JSON.parse(localStorage.getItem(key)!) as T) ?? undefined
  } catch {
    return undefined
  }
}

export const setStorage = (key: string, value: unknown): void =>
  localStorage.setItem(key, JSON.stringify(value ?? null))

export const removeStorage = (key: string): void => localStorage.removeItem(key)
