import { getStorage, setStorage } from '@/platform/storage'
import { useRootStore } from '@/store'
import type { Memory } from '@/utils/countsOnce'

const KEY = 'openChanges'
const DAY = 86_400_000

type Tries = Record<string, Memory & { time: number }>

const recent = () =>
  Object.fromEntries(Object.entries(getStorage<Tries>(KEY) ?? {}).filter(([, { time }]) => Date.now() - time < DAY))

/** What `countsOnce` knows of a member's change, also when its page has been left or the app has started anew. */
export function remembered(change: string): Memory {
  const name = () => `${useRootStore().vuex_user.id}/${change}`
  return {
    get last() {
      return recent()[name()]?.last
    },
    set last(last) {
      setStorage(KEY, { ...recent(), [name()]: last && { last, time: Date.now() } })
    },
  }
}
