import { computed, ref, watch, type Ref } from 'vue'
import { deleteShopCartApi, getShopCartPageApi, updateShopCartApi } from '@/api/lzApi'
import { usePagedList } from '@/components/pagedList'
import { cartLines, foodOrder, isOnSale, openCheckout, shopCartGoods, toggleLines, type CartLine } from '@/domain/cart'
import { isUserLoginOk } from '@/domain/session'
import { getStoreBusinessStatus } from '@/domain/store'
import { confirm, toast } from '@/platform/feedback'
import { onShow } from '@/runtime'
import { useRootStore } from '@/store'
import { useBusy } from '@/utils/busy'
import { failureText } from '@/utils/failures'

const fail = (error: unknown) => toast(failureText(error, '操作失败，请稍后重试'))

/** The goods that wait in the carts of the stores: one store's can be bought, any can be deleted while `editing`. */
export function useFoodCart(editing: Ref<boolean>) {
  const root = useRootStore()
  const list = usePagedList(async () => ({ rows: await fetchLines(), more: false }))
  const tickedKeys = ref<string[]>([])

  async function fetchLines(): Promise<CartLine[]> {
    if (!(await isUserLoginOk())) return []
    const { lat, lng } = root.vuex_location
    return cartLines((await getShopCartPageApi({ lat, lng })).data)
  }

  const stores = computed(() =>
    [...new Set(list.tableList.map(line => line.store))].map(store => ({
      store,
      lines: list.tableList.filter(line => line.store === store),
    })),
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

  const { run: setNumber } = useBusy(async (line: CartLine, number: number) => {
    try {
      await updateShopCartApi({ goods: [shopCartGoods({ ...line, number })] })
    } catch (error) {
      return fail(error)
    }
    list.tableList = list.tableList.map(other => (other.key === line.key ? { ...other, number } : other))
  })

  const { run: remove } = useBusy(async (lines: CartLine[]) => {
    if (!lines.length) return toast('请选择要删除的商品')
    if (!(await confirm({ title: '提示', text: '确定要删除这个商品吗？' }))) return
    const goods = lines.map(shopCartGoods)
    console.info('已选中数据：', goods)
    try {
      await deleteShopCartApi({ goods })
    } catch (error) {
      return fail(error)
    }
    toast('删除成功')
    await list.refresh()
  })

  const goOrder = () => openCheckout({ objData: order.value, storedInfo: ticked.value[0].store })

  const untick = () => (tickedKeys.value = [])

  onShow(() => {
    untick()
    void list.refresh()
  })
  watch(editing, untick)
  watch(
    () => root.vuex_location.posi === 'ok',
    () => list.refresh(),
  )

  return { list, stores, ticked, order, isTicked, isFaint, tick, tickStore, tickLine, setNumber, remove, goOrder }
}
