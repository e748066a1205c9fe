import { ref, shallowRef, type ShallowRef } from 'vue'
import { getHomeBanner as getBanners } from '@/api/merchantApi'
import {
  getAppStoreSeckillCommodityList,
  getHomeBanner,
  getHomeClass,
  getNewCommodityList,
  getSalesCommodityList,
} from '@/api/shopApi'
import { useNearbyRecord } from '@/domain/location'
import { findNearStores, findShop } from '@/domain/pointsShop'
import { onLoad } from '@/runtime'
import type { FlashGoods, GoodsClass, RankedGoods, ShopBanner } from '@/types'
import { listOf } from '@/utils/values'

const FEW = 2
const ALL: GoodsClass = { id: -1, name: '全部' }

/** What the home of the points shop shows above its goods. A block whose answer fails stays as it was. */
export function useShopFront() {
  const background = shallowRef<string>()
  /** These five are undefined while they load for the first time. Meanwhile the page keeps their places free. */
  const classes = shallowRef<GoodsClass[]>()
  const banners = shallowRef<ShopBanner[]>()
  const flashSale = shallowRef<FlashGoods[]>()
  const newest = shallowRef<RankedGoods[]>()
  const bestSellers = shallowRef<RankedGoods[]>()
  const {
    record: nearest,
    frame: nearFrame,
    refresh: findNearest,
  } = useNearbyRecord(async place => (await findNearStores(place))[0])

  /** True when some blocks couldn't be loaded. The page then tries again, for example when the member comes back. */
  const hasGaps = ref(false)

  const fill = async <T>(block: ShallowRef<T>, find: () => Promise<T>) => {
    try {
      block.value = await find()
    } catch (error) {
      hasGaps.value = true
      console.error('积分商城首页加载失败:', error)
    }
  }

  const loadOffers = () =>
    Promise.all([
      fill(flashSale, async () => {
        const found = listOf((await getAppStoreSeckillCommodityList()).data)
        return found.length ? found : (flashSale.value ?? [])
      }),
      fill(newest, async () => listOf((await getNewCommodityList({ limit: FEW })).data)),
      fill(bestSellers, async () => listOf((await getSalesCommodityList({ limit: FEW })).data)),
    ])

  async function load() {
    hasGaps.value = false
    await findShop()
    await Promise.all([
      fill(background, async () => (await getHomeBanner()).data?.background?.img),
      fill(banners, async () => listOf((await getBanners({ type: 2 })).data?.topOfMall)),
      fill(classes, async () => [...listOf((await getHomeClass()).data), ALL]),
      loadOffers(),
    ])
    for (const block of [classes, banners, flashSale, newest, bestSellers]) block.value ??= []
  }
  onLoad(load)

  return {
    background,
    classes,
    banners,
    flashSale,
    newest,
    bestSellers,
    nearest,
    nearFrame,
    hasGaps,
    load,
    loadOffers,
    findNearest,
  }
}
