import { reactive, watch } from 'vue'
import { getStorage, removeStorage, setStorage, type StorageKey } from '@/platform/storage'
import { onUnload, usePage } from './lifecycle'
import { stack } from './stack'
import { pageUrl } from './url'

/**
 * What a page knows also after a reload, and no longer: phones drop pages in the background, and the app then starts on
 * the same one again.
 */
export function useKept<T extends object>(key: StorageKey, initial: () => T): T {
  const { route, query } = usePage()
  const url = pageUrl(route, query)
  const kept = getStorage<{ url: string; state: T }>(key)
  const state = reactive(stack.length === 1 && kept?.url === url ? kept.state : initial()) as T

  const stopKeeping = watch(state, () => setStorage(key, { url, state }), {
    deep: true,
    flush: 'sync',
    immediate: true,
  })
  onUnload(() => {
    stopKeeping()
    removeStorage(key)
  })
  return state
}
