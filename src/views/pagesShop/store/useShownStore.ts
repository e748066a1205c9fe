import { shallowRef } from 'vue'
import { decrypt } from '@/api/shopApi'
import { useNearbyRecord } from '@/domain/location'
import { findNearStores } from '@/domain/pointsShop'
import { toast } from '@/platform/feedback'
import { pageUrl, relaunch, useIsHere, useQuery } from '@/runtime'
import type { PointsStore } from '@/types'
import { delay } from '@/utils/time'
import { parseJson } from '@/utils/values'

const READ = 3000

/** The store that the page was opened for, by its id or by its printed code, or that the member has chosen since. */
export function useShownStore() {
  const { shopId, scene } = useQuery<'pagesShop/store/index'>()
  const isHere = useIsHere()
  const chosen = shallowRef<PointsStore>()

  async function giveUp(reason: string) {
    toast(reason, { duration: READ })
    await delay(READ)
    if (isHere()) await relaunch(pageUrl('pagesShop/home/index'))
  }

  /** What a code says; nothing when nobody can read it. */
  const readCode = async () => parseJson<{ shopId?: string | number }>((await decrypt({ page: scene })).data, {}).shopId

  const { record: store, frame } = useNearbyRecord(async place => {
    const wanted = scene ? await readCode() : shopId
    if (scene && !wanted) return void giveUp('出错了,请重试')
    const near = await findNearStores(place)
    const named = wanted ? near.find(store => String(store.shopId) === String(wanted)) : near[0]
    const found = chosen.value ?? named
    if (scene && !found) void giveUp('门店不存在，请核对门店码')
    return found
  })

  function show(wanted: PointsStore) {
    chosen.value = store.value = wanted
  }

  return { store, frame, show }
}
