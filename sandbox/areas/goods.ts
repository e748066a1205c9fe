/*
 * Serves the categories, lists and details of what stores sell, from three sources: store menus,
 * wares sold for points and table meals. All three are brought to one shape, a record with its
 * store, so that paging, stock and distance are worked out the same way for each. The list request
 * picks its source by type, while the detail request searches the sources in turn by id.
 */
import { getStoreClassifyApi, getStoreWaresDetail, getStoreWaresPage } from '@/api/lzApi'
import type { Sent, StoreWares } from '@/types'
import { action, appPage } from '../control'
import { type Call, on, page, Refusal } from '../kit'
import { memberOfToken } from '../members'
import { positionIn } from '../network/geometry'
import { menuOf } from '../network/menus'
import { pointsWares } from '../network/pointsGoods'
import { stores } from '../network/stores'
import { type TableMeal, tableMeals } from '../network/tableMeals'
import { type Order, orders } from '../orders'
import { stockOf } from '../pointsStock'
import { cartOf } from './cart'
import { distanceTo } from './network'

const TABLE_MEAL = 4000

/** What a store sells, all of it or one category. */
function goodsOf({ storeId, classifyId }: Call['data']): TableMeal[] {
  const store = stores.find(({ record }) => String(record.id) === String(storeId))
  if (!store) return []
  const menu = menuOf(store)
  const found = classifyId
    ? menu.find(({ id }) => String(id) === String(classifyId))?.goodsList
    : store.record.goodsList
  // A ware sold for points is left out if the store already lists goods of the same name, so the
  // store's own entry wins and the name appears once.
  const names = new Set(store.record.goodsList?.map(({ goodsName }) => goodsName))
  // Wares for points join the list of the whole store, not that of a category, and need a price in
  // money: an empty or zero nowPrice drops them.
  const forPoints = pointsWares.filter(
    ({ store: seller, record }) => !classifyId && seller === store && record.nowPrice && !names.has(record.goodsName),
  )
  // The record is copied to add storeId, so the menu's own record stays as it was. A category that
  // isn't found gives an empty list.
  return [...forPoints, ...(found ?? []).map(record => ({ store, record: { ...record, storeId: store.record.id } }))]
}

function asked({ data }: Call): TableMeal[] {
  if (Number(data.type) !== TABLE_MEAL) return goodsOf(data)
  // Store and service area are both optional filters; one that is missing lets every meal pass,
  // and if both are sent a meal must match both.
  return tableMeals.filter(
    ({ store }) =>
      (!data.storeId || String(store.record.id) === String(data.storeId)) &&
      (!data.serviceAreaCode || store.area.code === data.serviceAreaCode),
  )
}

on(getStoreClassifyApi, ({ data }) => {
  const store = stores.find(({ record }) => String(record.id) === String(data.storeId))
  return store ? menuOf(store).map(({ id, menuName }) => ({ id, menuName })) : []
})

on(getStoreWaresPage, call => {
  const owner = memberOfToken(call.headers.token)
  // Without the cart flag or a known member there are no counts, and carts is undefined in each
  // record.
  const counts = Number(call.data.isShopCart) && owner ? cartOf(owner) : {}
  const from = positionIn(call.data)
  // Paging comes first, so stock and distance are worked out just for the records that are sent.
  const { records, ...rest } = page(asked(call), call.data)
  return {
    ...rest,
    records: records.map(({ store, record }): Sent<StoreWares> => ({
      ...record,
      inventory: stockOf(record),
      distance: distanceTo(store.area, from),
      carts: counts[record.id!],
    })),
  }
})

on(getStoreWaresDetail, call => {
  const wanted = String(call.data.goodsId)
  const everything = () => stores.flatMap(({ record }) => goodsOf({ storeId: record.id }))
  const isWanted = ({ record }: TableMeal) => String(record.id) === wanted
  // The order decides which entry wins if two share an id. The goods of all stores are gathered
  // last, and only if both shorter searches fail, because everything is a function.
  const found = pointsWares.find(isWanted) ?? tableMeals.find(isWanted) ?? everything().find(isWanted)
  if (!found) throw new Refusal('商品不存在')
  const { store, record, detail } = found
  const from = positionIn(call.data)
  // The store goes along without its goods list, which would swell the answer for a single ware.
  const about = { ...store.record, goodsList: undefined, storeId: store.record.id }
  return { ...record, inventory: stockOf(record), detail, distance: distanceTo(store.area, from), store: about }
})

const isTableMeal = (order: Order) => order.kind === 'food' && (order as Order<'food'>).details.request.orderType === 2

action('Orders', 'tableMealOrder', 'The page of the newest order of a table meal', () => {
  const order = orders.find(isTableMeal)
  if (!order) throw new Refusal('There is no order of a table meal.')
  return appPage('pagesShop/servicearea/orderDetail', { orderno: order.orderno })
})
