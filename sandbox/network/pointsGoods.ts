/*
 * Builds the goods that stores sell for points, for yuan or for a mix of both. The name of a store
 * leads to its classes through `chains`, each class brings its offers, and each offer becomes one
 * record per store. The same offer therefore has a different id in each store that carries it.
 * Everything is computed once, when the module loads, from the finished list of stores.
 */
import type { Sent, StoreWares } from '@/types'
import { picture } from '../kit'
import { dice } from './dice'
import { type Store, stores } from './stores'

/**
 * What is left out here has a meaning of its own, so an absent `stock` differs from 0: the first
 * never runs out, the second is sold out.
 */
interface Offer {
  name: string
  /** The price in yuan, in points, and in both together. Without one of them, members can't pay that way. */
  yuan?: number
  points?: number
  mixed?: [points: number, yuan: number]
  /** How many are left. Without it, the goods never run out. */
  stock?: number
}

const dried = '吐鲁番晾房自然阴干无核绿葡萄干（高速服务区直营门店专供）家庭分享装'

/** What the points shop offers, by its classes. */
const classes: { name: string; picture: string; offers: Offer[] }[] = [
  {
    name: '车载用品',
    picture: '车载手机支架',
    offers: [
      { name: '车载手机支架', yuan: 16.8, points: 1680 },
      { name: '浓缩玻璃水', yuan: 15, points: 1500 },
      { name: '应急反光背心', yuan: 7, points: 700 },
      { name: '车用湿巾', yuan: 5, points: 500, stock: 60 },
      { name: '车载香薰', yuan: 29.9 },
      { name: '车载充气泵', yuan: 168, points: 16800, mixed: [800, 160], stock: 3 },
      { name: '遮阳挡', yuan: 36, points: 3600, stock: 0 },
      { name: '防滑链', yuan: 219, mixed: [1900, 200] },
      { name: '多功能应急启动电源充电宝（柴油汽油车通用，带强光手电与安全锤）', yuan: 299, points: 29900 },
    ],
  },
  {
    name: '旅途好物',
    picture: 'U型枕',
    offers: [
      { name: 'U型枕', yuan: 35, points: 3500, mixed: [1000, 25] },
      { name: '旅行毛巾', points: 900 },
      { name: '真空保温杯', yuan: 89, points: 8900, mixed: [900, 80] },
      { name: '天山冰箱贴', points: 300, stock: 40 },
      { name: '丝路明信片', points: 150 },
      { name: '折叠收纳箱', yuan: 45.5, points: 4550 },
      { name: '强光手电', yuan: 58, mixed: [580, 52.2] },
    ],
  },
  {
    name: '零食饮料',
    picture: '牛肉干',
    offers: [
      { name: '矿泉水', points: 200 },
      { name: '功能饮料', yuan: 6.5, points: 650 },
      { name: '自热米饭', yuan: 18, points: 1800, mixed: [600, 12] },
      { name: '手撕牛肉干', yuan: 39.9, points: 3990, mixed: [990, 30] },
      { name: '香酥鹰嘴豆', yuan: 12.5, points: 1250 },
      { name: '原味奶酪条', yuan: 22 },
      { name: '石榴汁', yuan: 9.9, points: 990, stock: 8 },
    ],
  },
  {
    name: '日用百货',
    picture: '收纳袋',
    offers: [
      { name: '手帕纸巾', yuan: 3, points: 300 },
      { name: '快充充电线', yuan: 29, points: 2900, stock: 12 },
      { name: '纯棉毛巾', yuan: 15.8, points: 1580 },
      { name: '防护手套', yuan: 8, points: 800 },
    ],
  },
  {
    name: '干果蜜饯',
    picture: '和田灰枣',
    offers: [
      { name: '和田灰枣', yuan: 28, points: 2800, mixed: [800, 20] },
      { name: '薄皮核桃', yuan: 36, points: 3600, mixed: [1600, 20] },
      { name: '黑加仑葡萄干', yuan: 22, points: 2200 },
      { name: '莎车巴旦木', yuan: 49, mixed: [900, 40] },
      { name: dried, yuan: 68, points: 6800, mixed: [1800, 50] },
      { name: '无花果干', yuan: 45, points: 4500, stock: 5 },
      { name: '西梅干', yuan: 38 },
    ],
  },
  {
    name: '蜂蜜花茶',
    picture: '薰衣草蜜',
    offers: [
      { name: '薰衣草蜂蜜', yuan: 58, points: 5800, mixed: [1800, 40] },
      { name: '昆仑雪菊', yuan: 42, points: 4200 },
      { name: '和田玫瑰花酱', yuan: 26.5, points: 2650 },
      { name: '沙棘果酱', yuan: 24, points: 2400, stock: 0 },
    ],
  },
  {
    name: '特产礼盒',
    picture: '四色葡萄干',
    offers: [
      { name: '四色葡萄干 礼盒装', yuan: 99, points: 9900, mixed: [2000, 79] },
      { name: '枣夹核桃 礼盒装', yuan: 88, points: 8800 },
      { name: '维吾尔花帽', points: 2600 },
      { name: '艾德莱斯丝巾', yuan: 128, points: 12800, mixed: [2800, 100], stock: 6 },
    ],
  },
  { name: '烟酒', picture: '卡瓦斯', offers: [{ name: '卡瓦斯', yuan: 8, points: 800 }] },
]

/** Which classes each chain of stores has. */
const chains: Record<string, string[]> = {
  路上优选: ['车载用品', '旅途好物'],
  途憩便利店: ['零食饮料', '日用百货', '烟酒'],
  佳禾农品馆: ['干果蜜饯', '蜂蜜花茶'],
  '途憩优选新疆特产超市（高速服务区直营店）': ['特产礼盒', '干果蜜饯'],
}

/**
 * The id follows from the position: 车载用品 is 41 and 烟酒, the eighth, is 48. Inserting a class before
 * others shifts their ids. The field `picture` is renamed to `drawn`, as it would otherwise hide
 * the imported function of that name.
 */
export const goodsClasses = classes.map(({ name, picture: drawn }, index) => ({
  id: 41 + index,
  name,
  icon: picture('goods', drawn),
}))

/**
 * One offer at one store. `classId` is an id from `goodsClasses`, and `detail` is HTML that stays
 * outside the record.
 */
export interface PointsWares {
  store: Store
  classId: number
  /**
   * The intersection narrows `id` to a plain number, so code that looks goods up needn't convert
   * it.
   */
  record: Sent<StoreWares> & { id: number }
  detail: string
}

/**
 * Where the ids of points goods begin within the thousand that belongs to a store. A store can
 * hold 500 of them before its ids reach the next store's thousand.
 */
const FIRST = 500

/**
 * A store whose name isn't in `chains` gets no shelves and thus an empty list, which `flatMap`
 * drops without a trace.
 */
function waresOf(store: Store): PointsWares[] {
  const { id: storeId, storeName = '' } = store.record
  // The shelves follow the order of `goodsClasses`, not that of `chains`: 干果蜜饯 comes before 特产礼盒
  // even where the chain names them the other way round.
  const shelves = goodsClasses.filter(({ name }) => chains[storeName]?.includes(name))
  const offers = shelves.flatMap(({ id, name }) =>
    classes.find(one => one.name === name)!.offers.map(offer => ({ classId: id, ...offer })),
  )
  return offers.map(({ classId, name, yuan, points, mixed, stock }, index) => {
    // `index` counts through all classes of the store: at store 7 the fourth offer gets 7503. A
    // new offer therefore shifts the ids after it, and with them the sales, which are seeded by
    // id.
    const id = Number(storeId) * 1000 + FIRST + index
    // 1 stands for points, 2 for both together, 3 for yuan. Ways without a price fall out: yuan
    // and points without a mix give '1,3', yuan and a mix give '2,3'.
    const ways = [points && 1, mixed && 2, yuan && 3].filter(Boolean)
    const img = picture('goods', name)
    // `inventory` is 0 both for goods that never run out and for those sold out, so it needs
    // `inventoryType` beside it: 1 means no limit, '2' a counted stock. `originalPrice` is a fifth
    // more, rounded up: 16.8 becomes 21. `integrate` is a number at every third index from 0 and a
    // text at the others.
    return {
      store,
      classId,
      detail: `<p>${name}，凭订单到店领取。</p><p><img src="${img}" width="1200"></p><p>领取时请出示提货码，当天有效的订单优先备货。</p>`,
      record: {
        id,
        storeId,
        storeName,
        img,
        headIcon: img,
        goodsCode: `JF${id}`,
        goodsName: name,
        type: 1,
        status: 0,
        inventory: stock ?? 0,
        inventoryType: stock === undefined ? 1 : '2',
        nowPrice: yuan ?? 0,
        originalPrice: yuan && Math.ceil(yuan * 1.2),
        integrate: points && index % 3 ? String(points) : points,
        integrateAndCash: mixed?.[0],
        cashAndIntegrate: mixed?.[1],
        priceType: ways.join(),
        sales: dice(`sales ${id}`).between(0, 1300),
      },
    }
  })
}

/** What the stores of the network sell for points, for yuan and for both. */
export const pointsWares = stores.flatMap(waresOf)

/**
 * The set compares store objects, which works since all goods of a store share one. Stores without
 * such goods don't appear.
 */
export const pointsStores = [...new Set(pointsWares.map(({ store }) => store))]
