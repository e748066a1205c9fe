import { getStorage, setStorage } from './storage'

const KEY = 'shopcart_goodsdetail'

/**
 * Hands a record from one page to the next through the storage, so that it outlasts a reload. All kinds share one key:
 * `take` gives undefined if a record of another kind was put there last.
 */
export const handOff = <T extends object>(kind: string) => ({
  put: (handed: T) => setStorage(KEY, { ...handed, kind }),
  take(): T | undefined {
    const { kind: found, ...handed } = getStorage<T & { kind?: string }>(KEY) ?? {}
    return found === kind ? (handed as T) : undefined
  },
})
