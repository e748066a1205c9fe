import { computed, shallowRef, watch } from 'vue'
import { getAreaStoreDetailApi, getStoreClassifyDetailsApi } from '@/api/lzApi'
import { useRecord } from '@/components/pagedList'
import { askForCounts, cartLine, foodOrder, leaveServerCart, menuCart, type CartLine } from '@/domain/cart'
import { usePaidMeals } from '@/domain/checkout'
import { findMemberPlace } from '@/domain/location'
import { onReturn, onShow, onUnload, useQuery } from '@/runtime'
import { useRootStore } from '@/store'
import type { MenuCategory, StoreDetail } from '@/types'
import { listOf, num } from '@/utils/values'
import type { Category } from './layout'

const readCategories = (store: StoreDetail, categories: MenuCategory[]): Category[] =>
  categories
    .filter(({ goodsList }) => listOf(goodsList).length)
    .map(({ menuName = '', isMust, goodsList }) => ({
      name: menuName,
      isMust: num(isMust) === 1,
      lines: listOf(goodsList).map(({ goodsId, carts, ...goods }) =>
        cartLine(store, { ...goods, id: goods.id ?? goodsId, number: carts }),
      ),
    }))

/** The menu of a store and what the member has chosen from it. */
export function useMenu() {
  const { id, type, storeTableId } = useQuery<'pagesShop/menu/index'>()
  const storeId = num(id)
  const root = useRootStore()
  const store = shallowRef<StoreDetail>({})

  async function askStore(): Promise<StoreDetail> {
    const { lat = '', lng = '' } = root.vuex_location
    const table = storeTableId ? { storeTableId: num(storeTableId) } : {}
    const { data = {} } = await getAreaStoreDetailApi({ storeId, lat: String(lat), lng: String(lng), ...table })
    return data
  }

  const { record: categories, ...page } = useRecord(async () => {
    if (!storeId) throw { msg: '请传递店铺标识' }
    await showPaidMeal()
    const takeCounts = await askForCounts()
    const meals = type === '4000' ? { type } : {}
    const [found, { data }] = await Promise.all([
      askStore(),
      getStoreClassifyDetailsApi({ storeId, ...root.vuex_location, ...meals }),
    ])
    store.value = found
    const menu = readCategories({ ...found, id: found.id ?? storeId }, listOf(data))
    takeCounts(distinct(menu))
    // Checks earlier payments once more: the first answer may have got lost, or a payment may have arrived only now.
    void showPaidMeal()
    return menu.length ? menu : undefined
  })

  const { showPaidMeal, add, take, empty } = usePaidMeals(page.refresh)

  /** All lines of a menu. An item that stands in two categories is listed once. */
  const distinct = (menu: Category[]): CartLine[] => [
    ...new Map(menu.flatMap(({ lines }) => lines.map(line => [line.key, line]))).values(),
  ]
  onShow(findMemberPlace)
  // On another page, the member may have paid for some goods, or changed their number in the cart.
  onReturn(page.refresh)
  onUnload(leaveServerCart)
  watch(
    () => [root.vuex_location.lat, root.vuex_location.lng].join(),
    async () => {
      const { distance } = await askStore().catch(() => ({}) as StoreDetail)
      if (distance) store.value = { ...store.value, distance }
    },
  )

  const chosen = computed(() => menuCart.pick(distinct(categories.value ?? [])))
  const tableName = computed(() => (storeTableId && store.value.storeTableInfo?.storeTableName) || '')
  const order = computed(() => {
    const { storeName = '' } = store.value
    const table = { tableId: storeTableId ?? '', storeName, storeTableName: tableName.value }
    return foodOrder(chosen.value, root.vuex_isInternal, table)
  })

  /** The index of the category from which something must be ordered; the last one if there are several. */
  const mustCategory = computed(() => categories.value?.findLastIndex(({ isMust }) => isMust) ?? -1)
  const lacksMust = computed(() => {
    const must = categories.value?.filter(({ isMust }) => isMust).flatMap(({ lines }) => lines) ?? []
    return must.length > 0 && !must.some(({ key }) => chosen.value.some(line => line.key === key))
  })

  return {
    store,
    categories,
    ...page,
    tableName,
    chosen,
    order,
    mustCategory,
    lacksMust,
    add,
    take,
    empty: () => empty(chosen.value),
  }
}
