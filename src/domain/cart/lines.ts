import type { CartGoods, ShopCartStore } from '@/types'
import { num } from '@/utils/values'

/** One goods of one store. What the cart shows, ticks, adds up and hands on comes from one list of these. */
export interface CartLine {
  key: string
  store: ShopCartStore
  goods: CartGoods
  number: number
}

export const cartLines = (stores: ShopCartStore[] = []): CartLine[] =>
  stores.flatMap(store =>
    (store.goods ?? [])
      .map(goods => ({ key: `${store.id}/${goods.id}`, store, goods, number: num(goods.number) }))
      .filter(({ number }) => number > 0),
  )

export const isOnSale = ({ goods }: CartLine): boolean => num(goods.status) === 0

/** The highest count that a line can get; a count that the stock has fallen below stays. */
export const highestNumber = ({ goods, number }: CartLine): number =>
  num(goods.inventory) ? Math.max(num(goods.inventory), number) : Infinity

/** The lines that are ticked after a tap on some of them: all of these, or none when they all were ticked. */
export function toggleLines(ticked: CartLine[], tapped: CartLine[], acrossStores = false): CartLine[] {
  const others = ticked.filter(line => !tapped.includes(line))
  if (tapped.every(line => ticked.includes(line))) return others
  return [...others.filter(({ store }) => acrossStores || store === tapped[0].store), ...tapped]
}

/** A line as the back end takes it. */
export const shopCartGoods = ({ store, goods, number }: CartLine) => ({
  number,
  goodsCode: goods.goodsCode,
  goodsName: goods.goodsName,
  goodsId: goods.id,
  storeCode: store.storeCode,
  storeName: store.storeName,
  storeId: store.id,
})
