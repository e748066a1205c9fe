/*
 * Makes up the set meals of the stores whose `groupMeal` is set, once, when the module loads. Each
 * store gets a run of neighbouring entries from a fixed list, and the entries become wares that
 * carry the store's id, name and stars. Lookups by store then filter that one shared list.
 */
import type { Sent, StoreWares } from '@/types'
import { picture } from '../kit'
import { dice } from './dice'
import { lacks, type Store, stores } from './stores'

type Meal = [name: string, price: number | string, listPrice: number | undefined, dishes: string]

const meals: Meal[] = [
  ['大盘鸡四人桌餐', 168, 208, '大盘鸡 羊肉抓饭 皮牙子拌木耳 丸子汤'],
  ['手抓羊肉六人桌餐', '368.00', 460, '手抓羊肉 馕包肉 椒麻鸡 羊肉抓饭 丸子汤'],
  ['家常拌面双人餐', 59.9, 59.9, '过油肉拌面 番茄鸡蛋面 凉拌黄瓜'],
  ['天山南北十人团圆宴（含现烤全羊半只、时令瓜果拼盘）', 1288, 1680, '烤羊排 大盘鸡 红柳烤肉 馕坑肉 抓饭 瓜果拼盘'],
  ['车队工作餐八人桌', 198, undefined, '红烧肉 番茄炒蛋 卤鸡腿 凉拌黄瓜 米饭'],
  ['烤肉拼盘四人餐', 139.5, 188, '红柳烤肉 烤包子 馕坑肉 芝麻馕'],
]

/** What noodle shops and canteens offer: no banquets. */
const simpleMeals = meals.filter(([name]) => /家常|工作餐/.test(name))

export interface TableMeal {
  store: Store
  record: Sent<StoreWares>
  /** Rich text. */
  detail?: string
}

const describe = (dishes: string) => {
  const names = dishes.split(' ')
  return (
    `<p>套餐包含：</p><p>${names.join('、')}</p><p><img src="${picture('goods', names[0]!)}" width="1200"></p>` +
    '<p>请提前预约，到店后出示订单即可入座。</p>'
  )
}

/**
 * Takes two to four meals in a row from a drawn start, wrapping round at the end of the list. The
 * count is capped at the list's length, so no meal comes twice: with the two simple meals and a
 * start of 5, the picks are 1 and 0.
 */
function mealsOf(store: Store): TableMeal[] {
  const { id, storeName = '', classify, numberOfStar } = store.record
  const offered = /面|快餐/.test(storeName) ? simpleMeals : meals
  const draw = dice(`table meals ${id}`)
  const first = draw.between(0, meals.length - 1)
  return Array.from({ length: Math.min(draw.between(2, 4), offered.length) }, (_, index) => {
    const [goodsName, nowPrice, originalPrice, dishes] = offered[(first + index) % offered.length]!
    // Counting from 900 keeps these ids apart from the store's ordinary goods, which count from 0:
    // store 1203 has goods from 1203000 and table meals from 1203900.
    const goodsId = Number(id) * 1000 + 900 + index
    return {
      store,
      detail: draw.chance(0.85) ? describe(dishes) : undefined,
      record: {
        id: goodsId,
        img: lacks(store.area, draw, 0.2) ? '' : picture('goods', dishes.split(' ')[0]!),
        goodsCode: `ZC${goodsId}`,
        goodsName,
        type: '4000',
        status: 0,
        inventory: 0,
        inventoryType: 1,
        nowPrice,
        originalPrice,
        classify,
        storeId: id,
        storeName,
        storeStar: numberOfStar,
      },
    }
  })
}

/** Set meals for a whole table, to be booked ahead. */
export const tableMeals = stores.filter(({ groupMeal }) => groupMeal).flatMap(mealsOf)

export const tableMealsOf = (storeId: unknown): Sent<StoreWares>[] =>
  tableMeals.filter(({ record }) => record.storeId === storeId).map(({ record }) => record)
