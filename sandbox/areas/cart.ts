/*
 * Keeps a cart for each member as plain counts by the id of the goods, and builds the cart page
 * from them on request. The page goes through the stores of the network and shows those with goods
 * in the cart, so names, prices and stock come from the stores and not from the cart. Two members
 * start with filled carts.
 */
import { addOrUpShopCartApi, deleteShopCartApi, getShopCartPageApi, updateShopCartApi } from '@/api/lzApi'
import type { Sent, ShopCartStore } from '@/types'
import { type Call, on, Refusal, state } from '../kit'
import { type Member, member } from '../members'
import { kilometres, positionIn } from '../network/geometry'
import { hasGaps, type Store, stores } from '../network/stores'
import { tableMealsOf } from '../network/tableMeals'

/** How many of each goods wait in a member's cart, by the id of the goods. */
type Counts = Record<string, number>

const waiting: { storeName: string; isFar?: boolean; goods: Counts }[] = [
  { storeName: '绿洲大盘鸡', goods: { 大盘鸡: 1, 羊肉抓饭: 2, 整只椒麻鸡: 1, 司机暖心套餐: 3 } },
  { storeName: '冰山奶茶', goods: { 咸奶茶: 2, 卡瓦斯: 4, 散装奶疙瘩: 3 } },
  { storeName: '丝路家宴', goods: { 皮牙子拌木耳: 1, 丸子汤: 1, 羊肉抓饭: 0 } },
  // This store is closed for now, like others along the same far road (see `hasGaps`).
  { storeName: '转角咖啡', isFar: true, goods: { 拿铁咖啡: 10, 柠檬红茶: 1 } },
]

function firstCart(): Counts {
  const counts: Counts = {}
  for (const { storeName, isFar, goods } of waiting) {
    // Takes the first store of that name in a complete area, or in one with gaps for `isFar`. If
    // there is none, the entry adds nothing to the cart.
    const store = stores.find(
      ({ area, record }) => (isFar ? hasGaps(area) : area.complete) && record.storeName === storeName,
    )
    for (const { id, goodsName } of store?.record.goodsList ?? [])
      if (goodsName! in goods) counts[id!] = goods[goodsName!]!
  }
  return counts
}

/**
 * `firstCart` runs once for each member, so the two don't share an object.
 */
const carts = state<Record<number, Counts>>(() => ({ 1: firstCart(), 2: firstCart() }))

export const cartOf = ({ id }: Member): Counts => (carts[id] ??= {})
export const countsOf = (call: Call): Counts => cartOf(member(call))

/**
 * Looks only at the goods of the stores. For an id that isn't there, such as one found only among
 * the table meals, it gives NaN, and then the update sets no limit.
 */
const stockOf = (id: string) =>
  Number(stores.flatMap(({ record }) => record.goodsList ?? []).find(goods => String(goods.id) === id)?.inventory)

function cartStore({ area, record }: Store, counts: Counts, data: Call['data']): Sent<ShopCartStore> {
  const { goodsList = [], ...store } = record
  const from = positionIn(data)
  // Undefined or another empty value if the request or the area has no position.
  return {
    ...store,
    distance: from && area.position && kilometres(from, area.position),
    serviceAreaName: area.record.serviceAreaName,
    serviceAreaCode: area.code,
    goods: [...goodsList, ...tableMealsOf(record.id)]
      .filter(({ id }) => id! in counts)
      .map(goods => ({ ...goods, number: counts[goods.id!] })),
  }
}

on(getShopCartPageApi, call => {
  const counts = countsOf(call)
  // A count of 0 still keeps goods on the page, because the filter asks whether the id is in the
  // cart and not how many there are.
  const found = stores.map(store => cartStore(store, counts, call.data)).filter(({ goods }) => goods?.length)
  // Stores with the same status keep their order, as the sort is stable.
  return found.sort((a, b) => Number(a.businessStatus) - Number(b.businessStatus))
})

on(updateShopCartApi, call => {
  const counts = countsOf(call)
  for (const { goodsId, number } of call.data.goods) {
    const stock = stockOf(String(goodsId))
    if (stock && Number(number) > stock) throw new Refusal('库存不足')
    // Replaces the count and keeps an entry of 0, unlike `addOrUpShopCartApi`, which removes it.
    counts[goodsId] = Number(number)
  }
})

on(deleteShopCartApi, call => {
  const counts = countsOf(call)
  for (const { goodsId } of call.data.goods) delete counts[goodsId]
})

on(addOrUpShopCartApi, call => {
  const counts = countsOf(call)
  for (const { goodsId, number } of call.data.goods) {
    // The number is the new total, not an amount to add: 2 after 3 leaves 2.
    if (Number(number)) counts[goodsId] = Number(number)
    else delete counts[goodsId]
  }
})
