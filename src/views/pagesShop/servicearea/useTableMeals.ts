import { computed, ref, shallowRef } from 'vue'
import { getStoreWaresDetail, getStoreWaresPage } from '@/api/lzApi'
import {
  cartLine,
  leaveServerCart,
  menuCart,
  openCheckout,
  openReservation,
  saveToServer,
  settleServerCart,
  tableMealOrder,
  withUnsaved,
  type CartLine,
} from '@/domain/cart'
import { usePaidMeals } from '@/domain/checkout'
import { findMemberPlace, useNearbyRecord } from '@/domain/location'
import { findStore } from '@/domain/store'
import { tellFailure, toast } from '@/platform/feedback'
import { onShow, onUnload, useIsHere, useQuery } from '@/runtime'
import type { StoreDetail, StoreWares } from '@/types'
import { useBusy } from '@/utils/busy'
import { listOf, num } from '@/utils/values'

const TYPE = '4000'

/** A meal as a line of the cart; each one keeps its own store. */
const mealLine = ({ storeId, storeCode, storeName, store, carts, ...goods }: StoreWares): CartLine =>
  cartLine(
    { storeCode, storeName, ...store, id: storeId ?? store?.storeId },
    { ...goods, type: TYPE as never, number: carts },
  )

/** The table meals of a service area, one of them on show. */
export function useTableMeals() {
  const { goodsId = '', code = '' } = useQuery<'pagesShop/servicearea/shopDetail'>()
  const isHere = useIsHere()
  const lines = shallowRef<CartLine[]>([])
  const current = ref(goodsId)
  /** The codes of the stores, by their ids: the server's cart wants them, and only the meal on show tells its own. */
  const codes: Record<string, string | undefined> = {}

  const {
    record: meal,
    frame,
    refresh,
  } = useNearbyRecord(async place => {
    const { data } = await getStoreWaresDetail({ ...place, goodsId: current.value })
    if (!data) return undefined
    const { store } = mealLine(data)
    codes[String(store.id)] = store.storeCode
    return { ...data, id: data.id ?? current.value }
  })

  async function findMeals() {
    if (!code) return
    await settleServerCart()
    const before = menuCart.lines.value
    const asked = {
      ...(await findMemberPlace()),
      page: 1,
      limit: 100,
      serviceAreaCode: code,
      type: TYPE,
      isShopCart: 1,
    }
    const { data } = await getStoreWaresPage(asked)
    lines.value = listOf(data?.records).map(mealLine)
    if (menuCart.lines.value !== before) return
    const counted = withUnsaved(lines.value)
    for (const id of new Set(counted.map(({ store }) => store.id)))
      menuCart.fill(
        id,
        counted.filter(({ store }) => store.id === id),
      )
  }
  const loadMeals = () => findMeals().catch(console.error)
  const { showPaidMeal, count } = usePaidMeals(loadMeals)
  onShow(() => showPaidMeal().then(loadMeals))

  const counts = () =>
    lines.value.map(line => ({
      ...line,
      store: { ...line.store, storeCode: line.store.storeCode ?? codes[String(line.store.id)] },
      number: menuCart.numberOf(line.goods.id),
    }))
  const chosen = computed(() => counts().filter(({ number }) => number))
  const order = computed(() => tableMealOrder(chosen.value))
  onUnload(leaveServerCart)

  /** A meal that can't be loaded leaves the former one on show. */
  const { busy: turning, run: turn } = useBusy(async (id: string) => {
    const former = current.value
    current.value = id
    await refresh()
    if (String(meal.value?.id) === id) return
    current.value = former
    toast('切换失败，请重试')
  })

  /** What isn't changed may have been paid for in this moment, and would get back into the server's cart. */
  const save = (changed: CartLine[]) =>
    saveToServer(counts().filter(({ key }) => changed.some(line => line.key === key)))

  const change = (line: CartLine, step: 1 | -1) =>
    count(
      () => (step > 0 ? toast(menuCart.add(line)) : menuCart.take(line)),
      () => save([line]),
    )

  function add() {
    const line = lines.value.find(({ goods }) => String(goods.id) === current.value)
    if (line) void change(line, 1)
  }

  function empty() {
    const emptied = chosen.value
    void count(
      () => emptied.forEach(line => menuCart.setNumber(line, 0)),
      () => save(emptied),
    )
  }

  /** Opens a checkout with the store, by whose hours it goes. */
  const { busy, run: leave } = useBusy(async (storeId: StoreDetail['id'], open: (store: StoreDetail) => void) => {
    try {
      const store = (await findStore(storeId)) ?? {}
      if (isHere()) open(store)
    } catch (failure) {
      tellFailure(failure)
    }
  })

  /** Books one piece of the meal on show, whatever the cart holds. */
  async function book() {
    const { value: shown } = meal
    if (!shown) return
    const line = { ...mealLine(shown), number: 1 }
    const { goodsInfo, ...summary } = tableMealOrder([line])
    const payType = num(shown.payType) || line.payType
    const objData = { ...summary, goodsInfo: [{ ...goodsInfo[0], payType }] }
    await leave(line.store.id, store => openReservation({ goodsId: String(shown.id), objData, store }))
  }

  const pay = () => leave(chosen.value[0]?.store.id, storedInfo => openCheckout({ objData: order.value, storedInfo }))

  return { lines, loadMeals, current, meal, frame, chosen, order, turning, turn, change, add, empty, busy, book, pay }
}
