import { computed, reactive, ref, shallowRef } from 'vue'
import { getStoreWaresDetail, getStoreWaresPage } from '@/api/lzApi'
import {
  askForCounts,
  cartLine,
  leaveServerCart,
  menuCart,
  openCheckout,
  openReservation,
  tableMealOrder,
  type CartLine,
} from '@/domain/cart'
import { usePaidMeals } from '@/domain/checkout'
import { findMemberPlace, useNearbyRecord } from '@/domain/location'
import { findStore } from '@/domain/store'
import { tellFailure, toast } from '@/platform/feedback'
import { onShow, onUnload, useBusy, useIsHere, useQuery } from '@/runtime'
import type { StoreDetail, StoreWares } from '@/types'
import { optional } from '@/utils/failures'
import { listOf, num } from '@/utils/values'

const TYPE = '4000'

/** The cart line for a meal, with the meal's own store: the meals of a service area come from several stores. */
const mealLine = ({ storeId, storeCode, storeName, store, carts, ...goods }: StoreWares): CartLine =>
  cartLine(
    { storeCode, storeName, ...store, id: storeId ?? store?.storeId },
    { ...goods, type: TYPE as never, number: carts },
  )

/** The table meals of a service area, of which the page shows one at a time, and the member's cart for them. */
export function useTableMeals() {
  const { goodsId = '', code = '' } = useQuery<'pagesShop/servicearea/shopDetail'>()
  const isHere = useIsHere()
  const meals = shallowRef<CartLine[]>([])
  const current = ref(goodsId)
  /** Store codes by store id. The server's cart needs them, but they come only with the details of a single meal. */
  const codes = reactive<Record<string, string | undefined>>({})

  /** Shows another meal. If it can't be loaded, the former one stays. */
  const { busy: turning, run: turn } = useBusy(async (_, id: string) => {
    const former = current.value
    current.value = id
    await refresh()
    if (isShown(id)) return
    current.value = former
    toast('切换失败，请重试')
  })

  const {
    record: meal,
    frame,
    refresh,
  } = useNearbyRecord(
    async (place): Promise<StoreWares | undefined> => {
      const id = current.value
      const { data } = await getStoreWaresDetail({ ...place, goodsId: id })
      if (!data) return isShown(id) ? undefined : meal.value
      const { store } = mealLine(data)
      codes[String(store.id)] = store.storeCode
      return { ...data, id: data.id ?? id }
    },
    () => !turning.value,
  )
  const isShown = (id: string) => String(meal.value?.id) === id

  async function findMeals() {
    if (!code) return
    const takeCounts = await askForCounts()
    const asked = {
      ...(await findMemberPlace()),
      page: 1,
      limit: 100,
      serviceAreaCode: code,
      type: TYPE,
      isShopCart: 1,
    }
    const { data } = await getStoreWaresPage(asked)
    meals.value = listOf(data?.records).map(mealLine)
    takeCounts(meals.value)
  }
  const loadMeals = () => findMeals().catch(console.error)
  const { showPaidMeal, add, take, empty } = usePaidMeals(loadMeals)
  onShow(() => showPaidMeal().then(loadMeals))
  onUnload(leaveServerCart)

  const lines = computed(() =>
    meals.value.map(line => ({
      ...line,
      store: { ...line.store, storeCode: line.store.storeCode ?? codes[String(line.store.id)] },
    })),
  )
  const chosen = computed(() => menuCart.pick(lines.value))
  const order = computed(() => tableMealOrder(chosen.value))

  function addShown() {
    const line = lines.value.find(({ goods }) => isShown(String(goods.id)))
    if (line) void add(line)
  }

  /** Finds the store and opens a checkout with it. The store's opening hours decide which meal times are offered. */
  const { busy, run: openWithStore } = useBusy(
    async (_, find: () => Promise<StoreDetail | void>, open: (store: StoreDetail) => void) => {
      try {
        const store = (await find()) ?? {}
        if (isHere()) open(store)
      } catch (failure) {
        tellFailure(failure)
      }
    },
  )

  /** Books one piece of the meal on show, whatever the cart holds. */
  async function book() {
    const { value: shown } = meal
    if (!shown) return
    const line = { ...mealLine(shown), number: 1 }
    const { goodsInfo, ...summary } = tableMealOrder([line])
    const payType = num(shown.payType) || line.payType
    const [payIntegral, discountIntegral] = [num(shown.payIntegral), num(shown.discountIntegral)]
    const cost = {
      payIntegral,
      totalIntegral: payIntegral,
      discountIntegral,
      discountAmount: num(shown.discountAmount),
    }
    const objData = {
      ...summary,
      ...{ payIntegral, totalIntegral: num(shown.totalIntegral), discountIntegral },
      goodsInfo: [{ ...goodsInfo[0]!, payType, ...cost }],
    }
    await openWithStore(
      () => findStore(line.store.id),
      store => openReservation({ goodsId: String(shown.id), objData, store }),
    )
  }

  /** Opens the checkout, if need be without the store: the checkout loads the store's hours anew before a payment. */
  const pay = () =>
    openWithStore(
      () => optional(findStore(chosen.value[0]?.store.id)),
      storedInfo => openCheckout({ objData: order.value, storedInfo }),
    )

  return {
    lines,
    loadMeals,
    current,
    meal,
    frame,
    chosen,
    order,
    turning,
    turn,
    add,
    take,
    addShown,
    empty: () => empty(chosen.value),
    busy,
    book,
    pay,
  }
}
