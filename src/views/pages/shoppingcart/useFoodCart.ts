import { computed, reactive, ref, watch, type Ref } from 'vue'
import { deleteShopCartApi, updateShopCartApi } from '@/api/lzApi'
import {
  changeServerCart,
  countFood,
  findServerCart,
  foodOrder,
  isOnSale,
  menuCart,
  openCheckout,
  shopCartGoods,
  toggleLines,
  type CartLine,
} from '@/domain/cart'
import { usePaidMeals } from '@/domain/checkout'
import { useNearbyList, type MemberPlace } from '@/domain/location'
import { getStoreBusinessStatus } from '@/domain/store'
import { confirm, tellFailure, toast } from '@/platform/feedback'
import { onEnter, onShow, useBusy } from '@/runtime'
import { useRootStore } from '@/store'
import { failureText } from '@/utils/failures'
import { type Filled, groupsOf } from '@/utils/lists'

/**
 * The member's carts at the food stores. The member ticks goods of one store to order them. While `editing`, they tick
 * goods of any stores to delete them.
 */
export function useFoodCart(editing: Ref<boolean>) {
  const root = useRootStore()
  const list = useNearbyList(async place => ({ rows: await fetchLines(place), more: false }), {
    limit: Infinity,
    manual: true,
  })
  const { showPaidMeal, takePaidOut } = usePaidMeals(() => list.refresh())
  const tickedKeys = ref<string[]>([])

  async function fetchLines({ lat, lng }: MemberPlace): Promise<CartLine[]> {
    const lines = await findServerCart({ lat, lng })
    // If an earlier payment has succeeded after all, opens the paid order. The server has already removed its goods.
    void showPaidMeal()
    return lines
  }

  /** The loaded lines with the present quantities, which the member may have changed on a menu page. */
  const lines = computed(() => menuCart.pick(list.tableList))
  const stores = computed(() =>
    groupsOf(lines.value, line => line.store).map(group => ({ store: group[0].store, lines: group })),
  )

  const tickable = (lines: CartLine[]) => (editing.value ? lines : lines.filter(isOnSale))
  const ticked = computed(() => tickable(lines.value).filter(({ key }) => tickedKeys.value.includes(key)))
  const order = computed(() => foodOrder(ticked.value, root.vuex_isInternal))

  function isTicked(lines: CartLine[]): boolean {
    const group = tickable(lines)
    return group.length > 0 && group.every(line => ticked.value.includes(line))
  }

  /** Whether the checkbox is greyed out. If that is only because of another store's ticked goods, a tap still works. */
  function isFaint(lines: Filled<CartLine>): boolean {
    if (editing.value) return false
    const [{ store }] = lines
    return !tickable(lines).length || getStoreBusinessStatus(store) || ticked.value.some(line => line.store !== store)
  }

  function tick(lines: CartLine[]) {
    tickedKeys.value = toggleLines(ticked.value, tickable(lines), editing.value).map(({ key }) => key)
  }

  function tickStore(lines: Filled<CartLine>) {
    if (getStoreBusinessStatus(lines[0].store) && !isTicked(lines)) toast('当前店铺已休息，无法选择商品')
    else tick(lines)
  }

  const tickLine = (line: CartLine) => (editing.value ? tick([line]) : tickStore([line]))

  const { busy: counting, run: setNumber } = useBusy(async (_, line: CartLine, wanted: number) => {
    const show = (number: number) => menuCart.fill([{ ...line, number }])
    await takePaidOut()
    // If the goods turn out to be paid for, they are no longer in the cart. A tap on "+" then makes their number 1.
    const before = menuCart.numberOf(line.goods.id)
    const number = Math.max(0, before + wanted - line.number)
    show(number)
    try {
      await changeServerCart([{ ...line, number }], updateShopCartApi)
      if (!before) await list.refresh()
    } catch (error) {
      show(before)
      tellFailure(error)
      // If the answer got lost, the number may have been saved all the same.
      if (!failureText(error)) void list.refresh()
    }
  })

  const { run: remove } = useBusy(async (_, lines: CartLine[]) => {
    if (!lines.length) return toast('请选择要删除的商品')
    const work = () => {
      console.info('已选中数据：', lines.map(shopCartGoods))
      // Reloads after a failure, too: if the answer got lost, the goods may be deleted all the same.
      return changeServerCart(lines, deleteShopCartApi).finally(() => void list.refresh())
    }
    if (!(await confirm({ title: '提示', text: '确定要删除这个商品吗？', work }))) return
    menuCart.drop(lines)
    const removed = lines.map(({ key }) => key)
    list.tableList = list.tableList.filter(({ key }) => !removed.includes(key))
    countFood(list.tableList.length)
    toast('删除成功')
  })

  const goOrder = () => openCheckout({ objData: order.value, storedInfo: ticked.value[0]!.store })

  const untick = () => (tickedKeys.value = [])

  onEnter(untick)
  onShow(() => void list.refresh())
  watch(editing, untick)

  return reactive({
    list,
    lines,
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
