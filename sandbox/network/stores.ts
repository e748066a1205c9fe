import type { AreaStore, Sent, StoreDetail, StoreGoods } from '@/types'
import { atStart, picture } from '../kit'
import { type Dice, dice } from './dice'
import { FEAST, feastGoods } from './feast'
import { moved } from './geometry'
import { type Area, areas } from './serviceAreas'

/**
 * The chains of stores: `classify`, name, and goods with their prices.
 * `classify` is 0 for meals, 1 snacks, 2 shops, 3 drinks and sweets, 4 fruit, 5 rooms, 7 farm goods.
 */
const chains: [number, string, string][] = [
  [0, '天山拌面馆', '过油肉拌面 28 碎肉拌面 24 番茄鸡蛋面 16 皮牙子拌木耳 12 丸子汤 26 凉拌黄瓜 6 芝麻馕 4'],
  [
    0,
    '绿洲大盘鸡',
    '大盘鸡 98 羊肉抓饭 32 椒麻鸡 46 司机暖心套餐 19.9 皮牙子拌木耳 12 丸子汤 26 凉拌黄瓜 6 芝麻馕 4 石榴汁 18 整只椒麻鸡 86',
  ],
  [0, '丝路家宴', '馕包肉 58 羊肉抓饭 32 丸子汤 26 手抓羊肉 88 皮牙子拌木耳 12'],
  [0, '驿站快餐', '两荤一素套餐 25 卤鸡腿 8 番茄炒蛋 14 凉拌黄瓜 6'],
  [0, '一碗热汤面', '牛肉面 22.5 番茄鸡蛋面 16 卤鸡腿 8 凉拌黄瓜 6'],
  [1, '馕坑烤肉', '红柳烤肉 8 烤包子 5 馕坑肉 45 芝麻馕 4'],
  [1, '巴扎小吃', '缸子肉 25 油塔子 3 烤包子 5 酸奶粽子 10'],
  [1, '老街凉皮', '黄面凉皮 12 酸辣粉 13 椒麻鸡 46 卡瓦斯 8'],
  [2, '途憩便利店', '矿泉水 2 功能饮料 6.5 自热米饭 18 湿巾 5.5 充电线 29'],
  [2, '路上优选', '牛肉干 39.9 U型枕 35 玻璃水 15 保温杯 89 矿泉水 2'],
  [3, '冰山奶茶', '咸奶茶 9 酸奶粽子 10 卡瓦斯 8 冰淇淋 6 散装奶疙瘩 6.665'],
  [3, '石榴鲜榨', '石榴汁 18 鲜榨橙汁 15 柠檬红茶 12 冰淇淋 6'],
  [4, '哈密瓜棚', '哈密瓜 12.8 西瓜 9.9 无核白葡萄 15'],
  [4, '阿克苏果园', '冰糖心苹果 29.9 库尔勒香梨 35 小白杏 19.9 无核白葡萄 15'],
  [5, '安途客房', '钟点房(3小时) 69 标准间 168'],
  [7, '佳禾农品馆', '灰枣 28 薄皮核桃 36 黑加仑葡萄干 22 巴达木 49 薰衣草蜜 58'],
  [2, '车友用品', '玻璃水 15 遮阳挡 36 手机支架 39 湿巾 5.5 充电线 29'],
  [0, '老乌鲁木齐记忆·手工拉条子拌面总店', '过油肉拌面 28 馕包肉 58 丸子汤 26 芝麻馕 4'],
  [7, '途憩优选新疆特产超市（高速服务区直营店）', '黑加仑葡萄干 22 牛肉干 39.9 和田玫瑰花酱 26.5 灰枣 28'],
  [3, '转角咖啡', '拿铁咖啡 22 美式咖啡 18 柠檬红茶 12'],
  [1, '途中汉堡', '牛肉汉堡 26 薯条 12 冰可乐 6 炸鸡腿 15'],
  [0, FEAST, feastGoods.map(({ name, price }) => `${name} ${price}`).join(' ')],
]

const peculiar: Record<string, Sent<StoreGoods>> = {
  整只椒麻鸡: { status: 2 },
  皮牙子拌木耳: { status: '1' },
  卡瓦斯: { inventory: 5, inventoryType: 2 },
  馕包肉: { inventory: '2', inventoryType: '2' },
  司机暖心套餐: { internalMemberPrice: undefined },
}

const labels = ['推荐店铺', '老字号', '有座位', '可开发票', '现做现卖']
const onlyForFood = ['老字号', '有座位', '现做现卖']
const coupons = [
  { couponName: '餐饮立减券', couponType: 0, couponRule: 5, couponLimit: 30 },
  { couponName: '司机专享券', couponType: 0, couponRule: '12', couponLimit: '60' },
  { couponName: '八八折券', couponType: 1, couponRule: 8.8, couponLimit: 50 },
]

const dayAndNight = { openType: 0 }
const inTheEvening = { openType: 1, openTime: '18:00', closeTime: '02:00' }
const hours = [
  dayAndNight,
  { openType: 1, openTime: '08:00', closeTime: '22:00' },
  { openType: 1, openTime: '08:00', closeTime: '02:00' },
]

/**
 * Along this road, some stores lack pictures or reviews, are closed for now, or open late. The road is far from the
 * default position, so that lists show these stores late: in a first look at the app, such gaps would look like faults.
 */
export const hasGaps = ({ site }: Area) => site.road.code === 'G0711'

/** Draws whether a store lacks something. `share`: how many do along that road. */
export const lacks = (area: Area, draw: Dice, share: number) => draw.chance(hasGaps(area) ? share : 0)

export interface Store {
  area: Area
  record: Sent<AreaStore>
  /** The stars of the store's reviews at the start, the newest first. */
  stars: number[]
  /** Takes part in the drivers' meal. */
  driverMeal: boolean
  /** Offers meals for groups. */
  groupMeal: boolean
}

/** The stars that some reviews give. On average, they come near to `aim`. */
export function drawStars(seed: string, count: number, aim = 4.5): number[] {
  const { between, chance } = dice(`stars ${seed}`)
  const pleased = (aim - 3) / 2
  return Array.from({ length: count }, () => (chance(pleased) ? 5 : between(1, 5)))
}

const average = (numbers: number[]) => numbers.reduce((sum, number) => sum + number, 0) / numbers.length

export const ratingOf = (stars: number[]) => ({
  comments: stars.length,
  numberOfStar: stars.length ? Math.round(average(stars) * 10) / 10 : undefined,
})

function goodsOf(list: string, storeId: number, draw: Dice, area: Area): Sent<StoreGoods>[] {
  const mostly = (share: number) => draw.chance(share) || area.complete
  return [...list.matchAll(/(\S+) ([\d.]+)/g)]
    .filter(() => mostly(0.85))
    .map(([, goodsName = '', price], index) => ({
      id: storeId * 1000 + index,
      img: lacks(area, draw, 0.1) ? '' : picture('goods', goodsName),
      goodsCode: `SP${storeId * 1000 + index}`,
      goodsName,
      type: 1,
      status: 0,
      inventory: 0,
      inventoryType: 1,
      nowPrice: index % 3 ? Number(price) : price,
      originalPrice: Math.ceil(Number(price) * 1.2),
      internalMemberPrice: mostly(0.6) ? Math.floor(Number(price) * 85) / 100 : undefined,
      ...peculiar[goodsName],
    }))
}

/** The stores of an area stand in a row along the road. */
function placeOf({ position, site }: Area, place: number) {
  const { lat, lng } = position ? moved(position, 12 * (place - chains.length / 2), site.heading) : {}
  return { latitude: lat, longitude: lng }
}

function hoursOf(area: Area, [classify, storeName]: (typeof chains)[number]) {
  const isShopOrHotel = classify === 2 || classify === 5
  if (isShopOrHotel) return [dayAndNight]
  return hasGaps(area) && storeName === '馕坑烤肉' ? [inTheEvening] : hours
}

function makeStore(area: Area, chain: (typeof chains)[number]): Store {
  const [classify, storeName, goods] = chain
  const id = Number(area.record.id) * 100 + chains.indexOf(chain)
  const draw = dice(`store ${id}`)
  const isFood = classify < 4 && classify !== 2
  const isNew = lacks(area, draw, 0.15)
  const prices = [...goods.matchAll(/ ([\d.]+)/g)].map(([, price]) => Number(price))
  const store = {
    area,
    driverMeal: isFood && draw.chance(0.45),
    groupMeal: classify === 0 && (draw.chance(0.4) || area.complete),
    record: {
      id,
      storeCode: `DP${id}`,
      storeName,
      ...placeOf(area, chains.indexOf(chain)),
      logo: lacks(area, draw, 0.2) ? '' : picture('store', storeName),
      classify,
      isOnlineOrder: isFood ? draw.chance(0.7) || area.complete : false,
      isOnlineDisplay: draw.chance(0.94),
      serviceAreaChildName: area.record.serviceAreaName,
      serviceAreaDirection: area.record.rowDirection,
      numberOfStar: isNew ? undefined : draw.between(40, 49) / 10,
      // Guests take one dish or two.
      avgCost: isFood ? Math.round((average(prices) * draw.between(10, 16)) / 10) : undefined,
      monthSellNum: isNew ? 0 : draw.between(3, 900),
      orders: isNew ? '0' : draw.between(900, 8000),
      comments: isNew ? 0 : draw.between(1, 400),
      businessStatus: lacks(area, draw, 0.1) || (hasGaps(area) && storeName === '转角咖啡') ? 1 : 0,
      ...draw.pick(hoursOf(area, chain)),
      labels: draw
        .some(labels)
        .filter(label => isFood || !onlyForFood.includes(label))
        .map((label, place) => (place % 2 ? label : { label })),
      internalWalletStaffPrice: draw.chance(0.4),
      useCoupon: draw.chance(0.35) ? draw.pick(coupons) : null,
      goodsList: goodsOf(goods, id, draw, area),
    },
  }
  const stars = drawStars(`store ${id}`, store.record.comments, store.record.numberOfStar)
  // The store shows the average of these stars, which only comes near to the rating that was drawn first.
  return { ...store, stars, record: { ...store.record, ...ratingOf(stars) } }
}

export const stores = areas.flatMap(area =>
  dice(`stores ${area.code}`)
    .some(chains, area.complete ? 1 : 0.3)
    .map(chain => makeStore(area, chain)),
)

const drawn = stores.map(({ record }) => ({ ...record }))

// A reset undoes what has changed since: staff may have closed their store, and members reviewed it.
atStart(() => stores.forEach(({ record }, place) => Object.assign(record, drawn[place])))

/** What only the page about a store tells of it. */
export function detailsOf({ area, record }: Store): Sent<StoreDetail> {
  const { storeName = '', goodsList = [] } = record
  const dishes = goodsList.flatMap(({ img }) => img || []).slice(0, Number(record.id) % 4)
  return {
    storeImg: record.logo && [picture('store', storeName), ...dishes].join(),
    businessLicenseCertificate:
      Number(record.id) % 3 ? ['drive-face', 'drive-back'].map(name => picture('licence', name)).join() : '',
    serviceCityName: area.record.cityName,
    serviceAreaName: area.record.serviceAreaName,
    serviceAreaLat: area.record.latitude,
    serviceAreaLng: area.record.longitude,
  }
}
