import { computed, reactive, ref, watch, type Ref } from 'vue'
import { deleteShopCartApi, updateShopCartApi } from '@/api/lzApi'
import {
  findServerCart,
  foodOrder,
  forgetUnsaved,
  isOnSale,
  openCheckout,
  shopCartGoods,
  toggleLines,
  type CartLine,
} from '@/domain/cart'
import { usePaidMeals } from '@/domain/checkout'
import { useNearbyList, type MemberPlace } from '@/domain/location'
import { getStoreBusinessStatus } from '@/domain/store'
import { confirm, tellFailure, toast } from '@/platform/feedback'
import { onShow } from '@/runtime'
import { useCommonStore, useRootStore } from '@/store'
import { useBusy } from '@/utils/busy'
import { failureText } from '@/utils/failures'
import { groupsOf } from '@/utils/lists'

/** The goods that wait in the carts of the stores: one store's can be bought, any can be deleted while `editing`. */
export function useFoodCart(editing: Ref<boolean>) {
  const root = useRootStore()
  const list = useNearbyList(async place => ({ rows: await fetchLines(place), more: false }), {
    limit: Infinity,
    manual: true,
  })
  const { showPaidMeal, takePaidOut } = usePaidMeals(() => list.refresh())
  const tickedKeys = ref<string[]>([])
  /** What has been counted anew since the list was last asked for, whose answer may not know it yet. */
  const newNumbers = new Map<string, number>()

  async function fetchLines({ lat, lng }: MemberPlace): Promise<CartLine[]> {
    newNumbers.clear()
    const lines = await findServerCart({ lat, lng })
    // The server has already taken it out.
    void showPaidMeal()
    return lines.map(line => ({ ...line, number: newNumbers.get(line.key) ?? line.number }))
  }

  const stores = computed(() =>
    groupsOf(list.tableList, line => line.store).map(lines => ({ store: lines[0].store, lines })),
  )

  const tickable = (lines: CartLine[]) => (editing.value ? lines : lines.filter(isOnSale))
  const ticked = computed(() => tickable(list.tableList).filter(({ key }) => tickedKeys.value.includes(key)))
  const order = computed(() => foodOrder(ticked.value, root.vuex_isInternal))

  function isTicked(lines: CartLine[]): boolean {
    const group = tickable(lines)
    return group.length > 0 && group.every(line => ticked.value.includes(line))
  }

  /** Whether a box looks as if it couldn't be ticked. One of another store can: the choice then moves there. */
  function isFaint(lines: CartLine[]): boolean {
    if (editing.value) return false
    const [{ store }] = lines
    return !tickable(lines).length || getStoreBusinessStatus(store) || ticked.value.some(line => line.store !== store)
  }

  function tick(lines: CartLine[]) {
    tickedKeys.value = toggleLines(ticked.value, tickable(lines), editing.value).map(({ key }) => key)
  }

  function tickStore(lines: CartLine[]) {
    if (getStoreBusinessStatus(lines[0].store) && !isTicked(lines)) toast('当前店铺已休息，无法选择商品')
    else tick(lines)
  }

  const tickLine = (line: CartLine) => (editing.value ? tick([line]) : tickStore([line]))

  /** Shows a count, also once a list comes that doesn't know it yet. */
  function show({ key }: CartLine, number: number) {
    newNumbers.set(key, number)
    list.tableList = list.tableList.map(line => (line.key === key ? { ...line, number } : line))
  }

  const { busy: counting, run: setNumber } = useBusy(async (line: CartLine, wanted: number) => {
    await takePaidOut()
    // What has been paid for meanwhile is gone from the list, and the piece more is a new one.
    const before = list.tableList.find(({ key }) => key === line.key)?.number ?? 0
    const number = Math.max(0, before + wanted - line.number)
    show(line, number)
    forgetUnsaved([line.goods])
    try {
      await updateShopCartApi({ goods: [shopCartGoods({ ...line, number })] })
      if (before) show(line, number)
      else await list.refresh()
    } catch (error) {
      show(line, before)
      tellFailure(error)
      // Without an answer it may have been saved.
      if (!failureText(error)) void list.refresh()
    }
  })

  const { run: remove } = useBusy(async (lines: CartLine[]) => {
    if (!lines.length) return toast('请选择要删除的商品')
    const goods = lines.map(shopCartGoods)
    const work = () => {
      console.info('已选中数据：', goods)
      forgetUnsaved(lines.map(line => line.goods))
      // Also without an answer they may be gone.
      return deleteShopCartApi({ goods }).finally(() => void list.refresh())
    }
    if (!(await confirm({ title: '提示', text: '确定要删除这个商品吗？', work }))) return
    const removed = lines.map(({ key }) => key)
    list.tableList = list.tableList.filter(({ key }) => !removed.includes(key))
    useCommonStore().foodLines = list.tableList.length
    toast('删除成功')
  })

  const goOrder = () => openCheckout({ objData: order.value, storedInfo: ticked.value[0].store })

  const untick = () => (tickedKeys.value = [])

  onShow(() => {
    untick()
    void list.refresh()
  })
  watch(editing, untick)

  return reactive({
    list,
    stores,
    ticked,
    order,
    isTicked,
    isFaint,
    tick,
    tickStore,
    tickLine,
    counting,
    setNumber,
    remove,
    goOrder,
  })
}
