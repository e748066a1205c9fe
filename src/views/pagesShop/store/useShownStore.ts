import { watch } from 'vue'
import { decrypt } from '@/api/shopApi'
import { useNearbyRecord } from '@/domain/location'
import { findStore } from '@/domain/pointsShop'
import { toast } from '@/platform/feedback'
import { pageUrl, relaunch, setQuery, useIsHere, usePage, useQuery } from '@/runtime'
import type { PointsStore } from '@/types'
import { delay } from '@/utils/time'
import { parseJson } from '@/utils/values'

const READ = 3000

/** The store on the page: the one that the link or printed code names, or else the nearest. `show` changes it. */
export function useShownStore() {
  const page = usePage()
  const { shopId, scene } = useQuery<'pagesShop/store/index'>()
  const isHere = useIsHere()

  async function giveUp(reason: string) {
    toast(reason, { duration: READ })
    await delay(READ)
    if (isHere() && !store.value) await relaunch(pageUrl('pagesShop/home/index'))
  }

  /** Gives the id of the store that the printed code names, if any. Rejects if the back end refuses the code. */
  const readCode = async () => parseJson<{ shopId?: string | number }>((await decrypt({ page: scene })).data, {}).shopId

  const {
    record: store,
    frame,
    refresh,
  } = useNearbyRecord(async (place): Promise<PointsStore | undefined> => {
    // Once a store is on show, the page keeps it, even if the member has moved and another one is nearer.
    const wanted = store.value?.shopId ?? (scene ? await readCode() : shopId)
    if (scene && !wanted) return void giveUp('出错了,请重试')
    const found = await findStore(wanted, place)
    if (scene && !found) void giveUp('门店不存在，请核对门店码')
    return found
  })
  watch(store, shown => shown && setQuery(page, { shopId: String(shown.shopId), scene: undefined }))

  function show(wanted: PointsStore) {
    store.value = wanted
    void refresh()
  }

  return { store, frame, show }
}
