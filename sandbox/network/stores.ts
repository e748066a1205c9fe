import type { AreaStore, Sent, StoreGoods } from '@/types'
import { picture } from '../kit'
import { type Dice, dice } from './dice'
import { type Area, areas } from './serviceAreas'

/** Goods as name and price. */
const kinds = [
  {
    classify: 0,
    names: ['天山拌面馆', '绿洲大盘鸡', '丝路家宴'],
    goods: '过油肉拌面 28 大盘鸡 98 羊肉抓饭 32 馕包肉 58 丸子汤 26 椒麻鸡 46 司机暖心套餐 19.9 皮牙子拌木耳 12',
  },
  {
    classify: 0,
    names: ['驿站快餐', '一碗热汤面'],
    goods: '两荤一素套餐 25 牛肉面 22.5 番茄鸡蛋面 16 卤鸡腿 8 凉拌黄瓜 6',
  },
  {
    classify: 1,
    names: ['馕坑烤肉', '巴扎小吃', '老街凉皮'],
    goods: '红柳烤肉 8 烤包子 5 馕坑肉 45 黄面凉皮 12 缸子肉 25 油塔子 3',
  },
  {
    classify: 2,
    names: ['途憩便利店', '路上优选'],
    goods: '矿泉水 2 玻璃水 15 功能饮料 6.5 牛肉干 39.9 自热米饭 18 湿巾 5.5 充电线 29 U型枕 35',
  },
  {
    classify: 3,
    names: ['冰山奶茶', '石榴鲜榨'],
    goods: '咸奶茶 9 石榴汁 18 酸奶粽子 10 卡瓦斯 8 冰淇淋 6 散装奶疙瘩 6.665',
  },
  { classify: 4, names: ['哈密瓜棚', '阿克苏果园'], goods: '哈密瓜 12.8 冰糖心苹果 29.9 库尔勒香梨 35 无核白葡萄 15' },
  { classify: 5, names: ['安途客房'], goods: '钟点房(3小时) 69 标准间 168' },
  { classify: 7, names: ['佳禾农品馆'], goods: '灰枣 28 薄皮核桃 36 黑加仑葡萄干 22 巴达木 49 薰衣草蜜 58' },
  { classify: 2, names: ['车友用品'], goods: '' },
]

/** What isn't to be had at all times. */
const supplies: Record<string, Sent<StoreGoods>> = {
  椒麻鸡: { status: 2 },
  皮牙子拌木耳: { status: '1' },
  卡瓦斯: { inventory: 5 },
  馕包肉: { inventory: '2' },
}

const labels = ['推荐店铺', '老字号', '有座位', '可开发票', '现做现卖']
const coupons = [
  { couponName: '满30减5', couponType: 0, couponRule: 5, couponLimit: 30 },
  { couponName: '司机专享券', couponType: 0, couponRule: '12', couponLimit: '60' },
  { couponName: '八八折券', couponType: 1, couponRule: 8.8, couponLimit: 50 },
]

const hours = [
  { openType: 0 },
  { openType: 1, openTime: '08:00', closeTime: '22:00' },
  { openType: 1, openTime: '18:00', closeTime: '02:00' },
]

export interface Store {
  area: Area
  record: Sent<AreaStore>
  /** Takes part in the drivers' meal. */
  driverMeal: boolean
  /** Offers meals for groups. */
  groupMeal: boolean
}

function goodsOf(list: string, storeId: number, draw: Dice): Sent<StoreGoods>[] {
  return [...list.matchAll(/(\S+) ([\d.]+)/g)]
    .filter(() => draw.chance(0.85))
    .map(([, goodsName = '', price], index) => ({
      id: storeId * 10 + index,
      img: draw.chance(0.93) ? picture('goods', goodsName) : '',
      goodsCode: `SP${storeId * 10 + index}`,
      goodsName,
      type: 1,
      status: 0,
      inventory: 0,
      ...supplies[goodsName],
      nowPrice: index % 3 ? Number(price) : price,
      originalPrice: Math.ceil(Number(price) * 1.2),
      internalMemberPrice: draw.chance(0.6) ? Math.floor(Number(price) * 85) / 100 : undefined,
    }))
}

const plans = kinds.flatMap(({ names, ...kind }) => names.map(storeName => ({ storeName, ...kind })))

function makeStore(area: Area, plan: (typeof plans)[number]): Store {
  const { storeName, classify, goods } = plan
  const id = Number(area.record.id) * 100 + plans.indexOf(plan)
  const draw = dice(`store ${id}`)
  const isFood = classify < 4 && classify !== 2
  const rated = draw.chance(0.85)
  return {
    area,
    driverMeal: isFood && draw.chance(0.45),
    groupMeal: classify === 0 && draw.chance(0.4),
    record: {
      id,
      storeCode: `DP${id}`,
      storeName,
      logo: draw.chance(0.9) ? picture('store', storeName) : '',
      classify,
      isOnlineOrder: isFood ? draw.chance(0.7) : false,
      isOnlineDisplay: draw.chance(0.94),
      serviceAreaChildName: area.record.serviceAreaName,
      serviceAreaDirection: area.record.rowDirection,
      numberOfStar: rated ? draw.between(36, 50) / 10 : undefined,
      avgCost: isFood ? draw.between(12, 68) : undefined,
      monthSellNum: rated ? draw.between(3, 900) : 0,
      orders: rated ? draw.between(20, 8000) : '0',
      comments: rated ? draw.between(0, 400) : 0,
      businessStatus: draw.chance(0.06) ? 1 : 0,
      ...draw.pick(hours),
      labels: draw.some(labels).map((label, place) => (place % 2 ? label : { label })),
      internalWalletStaffPrice: draw.chance(0.4),
      useCoupon: draw.chance(0.35) ? draw.pick(coupons) : null,
      goodsList: goodsOf(goods, id, draw),
    },
  }
}

export const stores = areas.flatMap(area =>
  dice(`stores ${area.code}`)
    .some(plans, area.complete ? 1 : 0.3)
    .map(plan => makeStore(area, plan)),
)
