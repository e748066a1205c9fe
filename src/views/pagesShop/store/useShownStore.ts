import { watch } from 'vue'
import { decrypt } from '@/api/shopApi'
import { useNearbyRecord, type MemberPlace } from '@/domain/location'
import { findNearStores } from '@/domain/pointsShop'
import { toast } from '@/platform/feedback'
import { pageUrl, relaunch, setQuery, useIsHere, usePage, useQuery } from '@/runtime'
import { useShopStore } from '@/store'
import type { PointsStore } from '@/types'
import { delay } from '@/utils/time'
import { parseJson, type Readable } from '@/utils/values'

const READ = 3000

const storeIn = (stores: PointsStore[] = [], id: Readable) => stores.find(({ shopId }) => String(shopId) === String(id))
/** Nobody has said how far away it is from here. */
const farOff = (store?: PointsStore) => store && { ...store, distance: undefined }

/** The store that the page was opened for, by its id or by its printed code, or that the member has chosen since. */
export function useShownStore() {
  const page = usePage()
  const { shopId, scene } = useQuery<'pagesShop/store/index'>()
  const isHere = useIsHere()

  async function giveUp(reason: string) {
    toast(reason, { duration: READ })
    await delay(READ)
    if (isHere() && !store.value) await relaunch(pageUrl('pagesShop/home/index'))
  }

  /** What a code says; nothing when nobody can read it. */
  const readCode = async () => parseJson<{ shopId?: string | number }>((await decrypt({ page: scene })).data, {}).shopId

  async function findFirst(place: MemberPlace): Promise<PointsStore | undefined> {
    // It was tapped there, and may not be among the nearest ones any more.
    const known = useShopStore().baseShopList
    const wanted = scene ? await readCode() : shopId
    if (scene && !wanted) return void giveUp('出错了,请重试')
    const near = await findNearStores(place)
    const found = storeIn(near, wanted) ?? farOff(storeIn(known, wanted))
    if (scene && !found) void giveUp('门店不存在，请核对门店码')
    return found ?? (scene ? undefined : near[0])
  }

  /** What is near changes on the way, but not the store on show. */
  async function followMember(place: MemberPlace): Promise<PointsStore | undefined> {
    const near = await findNearStores(place)
    return storeIn(near, store.value?.shopId) ?? farOff(store.value)
  }

  const { record: store, frame } = useNearbyRecord((place): Promise<PointsStore | undefined> =>
    store.value ? followMember(place) : findFirst(place),
  )

  watch(store, shown => shown && setQuery(page, { shopId: String(shown.shopId), scene: undefined }))

  const show = (wanted: PointsStore) => void (store.value = wanted)

  return { store, frame, show }
}
