import { reactive, watch } from 'vue'
import type { SendState } from '@/api/sendOnce'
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

/** Forms that members have left before they were sent. They are kept in memory only, not in the phone's storage. */
const unfinished = new Set<Unfinished>()

/** Keeps a form for its member, until they log out or somebody else logs in. */
function keepUnfinished(left: Unfinished): void {
  const root = useRootStore()
  const isOver = () => !root.vuex_token || ![undefined, left.member].includes(root.vuex_user.id)
  if (isOver()) return
  unfinished.add(left)
  watch(isOver, () => unfinished.delete(left), { once: true, flush: 'sync' })
}

/** Gives back the latest form that the present member left unsent on the page with this address, and forgets it. */
function takeUnfinished(key: StorageKey, url: string): object | undefined {
  const { id } = useRootStore().vuex_user
  const left = [...unfinished].findLast(one => one.key === key && one.url === url && one.member === id)
  if (left) unfinished.delete(left)
  return left?.state
}

/**
 * Gives the state of a page, such as a form, that outlasts a reload: phones drop pages in the background, and the app
 * then starts on the same page again. The state is deleted when the page closes, except in two cases: the member had to
 * log in anew, or `sendOnce` couldn't send the form. The member then finds the state when they open the page again.
 */
export function useKept<T extends object>(key: StorageKey, initial: () => T): T {
  const root = useRootStore()
  const { route, query } = usePage()
  const url = pageUrl(route, query)
  const kept = getStorage<Kept>(key)
  const known = takeUnfinished(key, url) ?? (stack.length === 1 && kept?.url === url ? kept.state : initial())
  const state = reactive(known) as T & SendState

  /** The member whose state this is; undefined until the member's record has come. */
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
  // Forget the form as soon as it is sent: if the phone drops the page before it closes, the form would be there again.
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
