import { watch } from 'vue'
import { usePagedList } from '@/components/pagedList'
import { useRootStore } from '@/store'
import { delay } from '@/utils/time'
import { getLocation } from './getLocation'

const PATIENCE = 1000

/** Looks up where the member is, once. Where the phone finds no position, in a tunnel, pages go on without it. */
export async function findMember(): Promise<void> {
  if (useRootStore().vuex_location.posi) return
  await Promise.race([getLocation().catch(() => undefined), delay(PATIENCE)])
}

/** A list of what is around the member; it loads again when a position comes after all. */
export function useNearbyList<T>(...[load, ...options]: Parameters<typeof usePagedList<T>>) {
  const root = useRootStore()
  let asked = false

  const list = usePagedList<T>(
    async page => {
      await findMember()
      asked = true
      return load(page)
    },
    ...options,
  )

  watch(
    () => root.vuex_location.source === 'gps',
    found => found && asked && list.refresh(),
  )
  return list
}
