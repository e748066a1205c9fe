import { shallowRef, watch } from 'vue'
import { removeStorage, setStorage, type StorageKey } from '@/platform/storage'
import { useRootStore } from '@/store'
import { num, type Readable } from '@/utils/values'
import { CASH, highestNumber, lineKey, POINTS, type CartLine } from './lines'
import { cartTotals, lineTotals } from './totals'

export const SHORT = '当前库存不足'

/** Says why a line can't go into the cart. Gives undefined when it can. */
function missing({ store, goods, payType }: CartLine): string | undefined {
  if (!goods.id) return '缺少商品ID'
  if (!store.id) return '缺少店铺信息'
  if (!goods.goodsCode) return '缺少商品code'
  if (!goods.goodsName) return '缺少商品名称'
  if (payType === CASH) return num(goods.nowPrice) ? undefined : '缺少售价cash'
  if (payType === POINTS) return num(goods.integrate) ? undefined : '缺少积分价格integrate'
  const priced = num(goods.integrateAndCash) && num(goods.cashAndIntegrate)
  return priced ? undefined : '缺少积分价格integrateAndCash和售价integrateAndCash'
}

/**
 * Creates a cart, which is emptied at a login, at a logout and when the session ends. With `outlivesLogin`, it is
 * emptied only at a logout or when another member logs in, since no server keeps a copy of these goods.
 */
export function createCart(storageKey: StorageKey, { outlivesLogin = false } = {}) {
  const lines = shallowRef<CartLine[]>([])
  const ofStore = (storeId: Readable) => lines.value.filter(({ store }) => String(store.id) === String(storeId))
  const numberOf = (id: Readable, payType = CASH) =>
    lines.value.find(({ key }) => key === lineKey(id, payType))?.number ?? 0

  function replace(changed: CartLine[]) {
    lines.value = changed.filter(({ number }) => number > 0)
    const cartList = lines.value.map(line => ({
      ...line.goods,
      ...lineTotals(line),
      uniqueId: line.key,
      storeId: line.store.id,
      payType: line.payType,
      number: line.number,
    }))
    setStorage(storageKey, JSON.stringify({ cartList, ...cartTotals(lines.value) }))
  }

  /** Sets the number of pieces of a line. Adds a line that the cart doesn't have yet, and removes it at 0. */
  function setNumber(line: CartLine, number: number) {
    const counted = { ...line, number }
    const known = lines.value.some(({ key }) => key === line.key)
    replace(known ? lines.value.map(other => (other.key === line.key ? counted : other)) : [...lines.value, counted])
  }

  /** Adds pieces to a line. If that isn't possible, gives the reason as a text for the member. */
  function add(line: CartLine, pieces = 1): string | undefined {
    const number = numberOf(line.goods.id, line.payType)
    const isEnough = !number || number + pieces <= highestNumber({ ...line, number })
    const reason = missing(line) ?? (isEnough ? undefined : SHORT)
    if (!reason) setNumber(line, number + pieces)
    return reason
  }

  const take = (line: CartLine) => setNumber(line, numberOf(line.goods.id, line.payType) - 1)

  const without = (others: CartLine[]) => lines.value.filter(({ key }) => !others.some(line => line.key === key))

  /** Puts lines into the cart. If the cart already has a line for the same goods, the new line replaces it. */
  const fill = (filled: CartLine[]) => replace([...without(filled), ...filled])

  const drop = (dropped: CartLine[]) => replace(without(dropped))

  /** Gives the lines of `from` that are also in the cart, each with its number of pieces in the cart. */
  const pick = (from: CartLine[]) =>
    from.map(line => ({ ...line, number: numberOf(line.goods.id, line.payType) })).filter(({ number }) => number)

  /** Takes bought pieces out of the cart. Pieces that were added since then stay. */
  const forget = (bought: { id?: Readable; payType?: number; number: number }[]) =>
    replace(
      lines.value.map(line => {
        const { number = 0 } = bought.find(({ id, payType }) => lineKey(id, payType || CASH) === line.key) ?? {}
        return number ? { ...line, number: line.number - number } : line
      }),
    )

  function clear() {
    lines.value = []
    removeStorage(storageKey)
  }

  let owner = useRootStore().vuex_user.id
  watch(
    () => useRootStore().vuex_user.id,
    id => {
      if (!outlivesLogin || (id && owner && id !== owner)) clear()
      owner = id || owner
    },
  )
  watch(
    () => useRootStore().vuex_token,
    token => {
      if (token) return
      clear()
      owner = undefined
    },
  )

  return { lines, ofStore, numberOf, setNumber, add, take, fill, drop, pick, forget, clear }
}

/** The dishes that the member has chosen. Pages that load the server's cart copy its quantities into this cart. */
export const menuCart = createCart('shopCartInfo')
