import { reactive, watch } from 'vue'
import type { Sent } from '@/api/sendOnce'
import { getStorage, removeStorage, setStorage, type StorageKey } from '@/platform/storage'
import { useRootStore } from '@/store'
import type { MemberInfo } from '@/types'
import { onDone, onUnload, usePage } from './lifecycle'
import { stack } from './stack'
import { pageUrl } from './url'

interface Kept {
  url: string
  state: object
}

interface Unfinished extends Kept {
  key: StorageKey
  member: MemberInfo['id']
}

/** What waits for members to come back to its page. The phone's storage has nothing of it. */
const unfinished = new Set<Unfinished>()

/** Lets it wait for the same member, until they log out or somebody else logs in. */
function keepUnfinished(left: Unfinished): void {
  const root = useRootStore()
  const isOver = () => !root.vuex_token || ![undefined, left.member].includes(root.vuex_user.id)
  if (isOver()) return
  unfinished.add(left)
  watch(isOver, () => unfinished.delete(left), { once: true, flush: 'sync' })
}

/** Of several, the latest comes first. */
function takeUnfinished(key: StorageKey, url: string): object | undefined {
  const { id } = useRootStore().vuex_user
  const left = [...unfinished].findLast(one => one.key === key && one.url === url && one.member === id)
  if (left) unfinished.delete(left)
  return left?.state
}

/**
 * What a page knows also after a reload, and no longer: phones drop pages in the background, and the app then starts on
 * the same one again. Whoever has to log in anew meanwhile finds it, too, and so does whoever comes back to a form that
 * `sendOnce` couldn't send, also after they have left.
 */
export function useKept<T extends object>(key: StorageKey, initial: () => T): T {
  const root = useRootStore()
  const { route, query } = usePage()
  const url = pageUrl(route, query)
  const kept = getStorage<Kept>(key)
  const known = takeUnfinished(key, url) ?? (stack.length === 1 && kept?.url === url ? kept.state : initial())
  const state = reactive(known) as T & Sent

  /** A page can open before it is known whose it is. */
  let member: MemberInfo['id']
  const isTheirs = () => (member ??= root.vuex_user.id) === root.vuex_user.id

  const stopKeeping = watch(state, () => isTheirs() && setStorage(key, { url, state }), {
    deep: true,
    flush: 'sync',
    immediate: true,
  })
  function forget() {
    stopKeeping()
    removeStorage(key)
  }
  let isDone = false
  // What has been sent must not be there again when the phone drops the page before it has closed.
  onDone(() => {
    isDone = true
    forget()
  })
  onUnload(() => {
    forget()
    if (isDone) return
    const keep = () => keepUnfinished({ key, url, state, member })
    if (!isTheirs() || state.hasFailed) keep()
    else watch(() => !!state.hasFailed, keep, { once: true, flush: 'sync' })
  })
  return state
}
