/*
 * Serves the page where a member orders at a store: first the store itself, then its menu by
 * category. Both handlers find the store through `storeOf`, and the menu is joined with the counts
 * from the member's cart. The link at the end imitates the printed code on a table, whose number
 * comes back as `storeTableId`.
 */
import { getAreaStoreDetailApi, getStoreClassifyDetailsApi } from '@/api/lzApi'
import { link, printedCode } from '../control'
import { type Call, on, Refusal } from '../kit'
import { FEAST } from '../network/feast'
import { kilometres, positionIn } from '../network/geometry'
import { menuOf } from '../network/menus'
import { pointsStores } from '../network/pointsGoods'
import { detailsOf, stores } from '../network/stores'
import { tableMealsOf } from '../network/tableMeals'
import { countsOf } from './cart'

function storeOf({ data }: Call) {
  // Both ids are compared as texts, because a printed code or a request may bring the number as a
  // text.
  const store = stores.find(({ record }) => String(record.id) === String(data.storeId))
  if (!store) throw new Refusal('店铺不存在')
  return store
}

/** At this store, members have to enter its code when they order goods that they collect there. */
const locked = pointsStores.find(({ area, record }) => area.complete && record.storeName?.startsWith('途憩优选'))

on(getAreaStoreDetailApi, call => {
  const store = storeOf(call)
  const { area, record } = store
  const from = positionIn(call.data)
  // Table 12 is shown as 'A12'. Without a table id the value is empty, and spreading it adds
  // nothing.
  const table = call.data.storeTableId && { storeTableInfo: { storeTableName: `A${call.data.storeTableId}` } }
  // `detailsOf` comes after the record and wins over equal fields. The goods are taken out again,
  // since the menu has its own request. Without a position on either side there is no distance.
  return {
    ...record,
    ...detailsOf(store),
    openCode: store === locked ? '1' : undefined,
    goodsList: undefined,
    distance: from && area.position && kilometres(from, area.position),
    ...table,
  }
})

on(getStoreClassifyDetailsApi, call => {
  const counts = countsOf(call)
  const store = storeOf(call)
  const meals = { id: 1, menuName: '桌餐', isMust: 0, goodsList: tableMealsOf(store.record.id) }
  // Type '4000' asks for table meals, which are wrapped as a single category so that both cases
  // have the same form.
  return (call.data.type === '4000' ? [meals] : menuOf(store)).map(category => ({
    ...category,
    goodsList: category.goodsList?.map(goods => ({
      classify: store.record.classify,
      ...goods,
      carts: counts[goods.id!] ?? 0,
    })),
  }))
})

/**
 * Runs at load and needs a complete area with this store; otherwise the destructuring throws and
 * the module does not load.
 */
const { record } = stores.find(({ area, record }) => area.complete && record.storeName === FEAST)!
link('Orders', 'The printed code of a table', printedCode('pagesShop/menu/index', { id: record.id, storeTableId: 12 }))
