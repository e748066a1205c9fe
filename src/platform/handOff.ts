import { getStorage, setStorage } from './storage'

const KEY = 'shopcart_goodsdetail'

/**
 * What a page hands to the next one in the storage, where it outlives a reload. All of it shares one place, so that each
 * kind takes only what was put there as its own.
 */
export const handOff = <T extends object>(kind: string) => ({
  put: (handed: T) => setStorage(KEY, { ...handed, kind }),
  take(): T | undefined {
    const { kind: found, ...handed } = getStorage<T & { kind?: string }>(KEY) ?? {}
    return found === kind ? (handed as T) : undefined
  },
})
