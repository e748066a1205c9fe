import type { CartGoods, ShopCartStore } from '@/types'
import { type Filled, groupsOf } from '@/utils/lists'
import { listOf, num, type Readable } from '@/utils/values'

/** What a piece is paid with: points, points and cash, or cash. */
export const [POINTS, POINTS_AND_CASH, CASH] = [1, 2, 3]

/** Some pieces of one item of one store, paid in one way. A cart is a list of these lines. */
export interface CartLine {
  key: string
  store: ShopCartStore
  goods: CartGoods
  payType: number
  number: number
}

/** Identifies a line by its goods and the way to pay. An item that stands twice in a menu has one line. */
export const lineKey = (id: Readable, payType = CASH): string =>
  `C${String(payType).padStart(3, '0')}U${String(id).padStart(10, '0')}`

export const cartLine = (store: ShopCartStore, goods: CartGoods, payType = CASH): CartLine => ({
  key: lineKey(goods.id, payType),
  store,
  goods,
  payType,
  number: num(goods.number),
})

export const cartLines = (stores?: ShopCartStore[]): CartLine[] =>
  listOf(stores).flatMap(store =>
    listOf(store.goods)
      .map(goods => cartLine(store, goods))
      .filter(({ number }) => number > 0),
  )

export const linesByStore = (lines: CartLine[]): Filled<CartLine>[] => groupsOf(lines, ({ store }) => String(store.id))

export const isOnSale = ({ goods }: CartLine): boolean => num(goods.status) === 0

export const isSoldOut = ({ goods }: Pick<CartLine, 'goods'>): boolean =>
  num(goods.inventory) <= 0 && num(goods.inventoryType) !== 1

/** The most pieces a line can get: the stock, or the present number if higher. Infinite if the stock isn't counted. */
export function highestNumber({ goods, number }: CartLine): number {
  const stock = num(goods.inventory)
  const isCounted = goods.inventoryType === undefined ? stock > 0 : num(goods.inventoryType) !== 1
  return isCounted ? Math.max(stock, number) : Infinity
}

/**
 * Gives the ticked lines after a tap on the checkbox of the lines `tapped`. The tap ticks them, or unticks them if all
 * were ticked. Without `acrossStores`, ticking them also unticks the lines of other stores.
 */
export function toggleLines(ticked: CartLine[], tapped: CartLine[], acrossStores = false): CartLine[] {
  const others = ticked.filter(line => !tapped.includes(line))
  if (tapped.every(line => ticked.includes(line))) return others
  return [...others.filter(({ store }) => acrossStores || store === tapped[0]!.store), ...tapped]
}

/** Turns a line into the fields that the back end expects. */
export const shopCartGoods = ({ store, goods, number }: CartLine) => ({
  number,
  goodsCode: goods.goodsCode,
  goodsName: goods.goodsName,
  goodsId: goods.id,
  storeCode: store.storeCode,
  storeName: store.storeName,
  storeId: store.id,
})
