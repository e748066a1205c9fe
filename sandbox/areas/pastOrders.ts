/*
 * Fills the order history at the start with meals, vouchers, stops for energy, coupon packages and
 * goods. Each maker works out the title, amount and details of its kind and passes them to `add`,
 * which supplies owner, time and payment and stores the order. Ages count back in hours from the
 * start, so the history never grows stale. States and contents vary with the index or with dice
 * named after it. `addMeal` is exported, so other modules can add meals too, also for another
 * owner.
 */
import dayjs from 'dayjs'
import { roundMoney } from '@/utils/money'
import { kindOf } from '../giftCards'
import { atStart, picture } from '../kit'
import { type Member, memberOf } from '../members'
import { dice } from '../network/dice'
import { energyStations } from '../network/energyStations'
import { stores } from '../network/stores'
import { tableMealsOf } from '../network/tableMeals'
import { addOrder, callNumber, type Order, type Sold } from '../orders'
import { sale } from '../pointsSales'
import { hoursAgo, today } from '../times'

/**
 * What may differ from one old order to the next. `add` fills in whatever is left out: the usual
 * member, a time from `hoursAgo`, and the state 'paid'.
 */
interface Past<Kind extends keyof Sold> {
  hoursAgo: number
  /** The exact time. Without it, the order is about `hoursAgo` old. */
  createTime?: string
  owner?: Member
  state?: Order['state']
  details?: Partial<Sold[Kind]>
}

function add<Kind extends keyof Sold>(
  { hoursAgo: hours, createTime = hoursAgo(hours), owner = memberOf('13800000001')!, state = 'paid' }: Past<Kind>,
  order: Pick<Order<Kind>, 'kind' | 'title' | 'amount' | 'details'>,
) {
  // Only paid and refunded orders get a payment, made at the moment of ordering. For other states
  // this is false, and spreading false adds no fields.
  const payment = ['paid', 'refunded'].includes(state) && { payName: '微信', payTime: createTime }
  addOrder({ owner, createTime, state, ...payment, ...order })
}

/**
 * `store` and the names in `goods` must match what the network offers. `discount` comes off the
 * sum, and `request` replaces or extends the fields that `addMeal` sets.
 */
export interface Meal extends Past<'food'> {
  store: string
  /** The names, and how many of each. */
  goods: string
  discount?: number
  request?: object
}

/**
 * A function, so that tomorrow is counted from the time of the call. The digits of 12:30:00 are no
 * format tokens, so dayjs copies them unchanged.
 */
const reserved = () => ({
  reserveTime: dayjs().add(1, 'day').format('YYYY/MM/DD 12:30:00'),
  phoneNumber: '13800000001',
})
const skewers = { goodsName: '红柳烤肉', number: '6', classify: 1, price: 8 }
/**
 * The ages rise down the list and end at 210 hours, below the 250 at which `older` begins. `odd`
 * gives three orders unusual fields, among them goods whose JSON breaks off and cannot be parsed,
 * and goods given as a single object where `addMeal` makes a list.
 */
const latest = (): Meal[] => [
  { hoursAgo: 0.1, state: 'unpaid', store: '绿洲大盘鸡', goods: '大盘鸡 1 羊肉抓饭 2' },
  { hoursAgo: 0.5, state: 'paying', store: '冰山奶茶', goods: '咸奶茶 2' },
  { hoursAgo: 1, store: '丝路家宴', goods: '手抓羊肉 1 羊肉抓饭 3', request: { orderType: 1, ...reserved() } },
  {
    hoursAgo: 2,
    store: '天山拌面馆',
    goods: '过油肉拌面 2 碎肉拌面 1',
    request: { tableInfo: { storeTableName: 'A12' }, remark: '一份不要辣，面煮软一点，孩子吃' },
    details: { stage: 2 },
  },
  { hoursAgo: 24, store: '巴扎小吃', goods: '缸子肉 2 油塔子 4 烤包子 6 酸奶粽子 2', details: { stage: 7 } },
  {
    hoursAgo: 26,
    store: '老乌鲁木齐记忆·手工拉条子拌面总店',
    goods: '过油肉拌面 3 馕包肉 1 芝麻馕 2',
    request: { tableInfo: { storeTableName: '靠窗8号（二楼观景区）' } },
    details: { stage: 3 },
  },
  {
    hoursAgo: 50,
    store: '丝路家宴',
    goods: '天山南北十人团圆宴（含现烤全羊半只、时令瓜果拼盘） 1',
    request: { orderType: 2, ...reserved() },
  },
  { hoursAgo: 75, store: '石榴鲜榨', goods: '石榴汁 3', details: { stage: 4 } },
  { hoursAgo: 99, state: 'refunded', store: '驿站快餐', goods: '两荤一素套餐 4' },
  { hoursAgo: 130, state: 'closed', store: '一碗热汤面', goods: '牛肉面 1 卤鸡腿 1' },
  {
    hoursAgo: 160,
    store: '转角咖啡',
    goods: '拿铁咖啡 2',
    details: { stage: 3, odd: { channelName: '创纪云', orderType: 99, serviceAreaChild: undefined } },
  },
  { hoursAgo: 190, store: '途中汉堡', goods: '薯条 1', details: { stage: 3, odd: { goodsInfo: '[{"goodsName":"薯' } } },
  {
    hoursAgo: 210,
    store: '馕坑烤肉',
    goods: '红柳烤肉 6',
    details: { stage: 3, odd: { channelName: '会员系统', goodsInfo: JSON.stringify(skewers) } },
  },
]

const favourites = [
  { store: '天山拌面馆', goods: '过油肉拌面 1' },
  { store: '驿站快餐', goods: '两荤一素套餐 2 卤鸡腿 2' },
  { store: '冰山奶茶', goods: '咸奶茶 3' },
]
/**
 * Ages run from 250 to 1680 hours. About four in five of these meals are at stage 3, the others
 * closed.
 */
const older = Array.from({ length: 14 }, (_, index): Meal => {
  const draw = dice(`meal ${index}`)
  const end: Partial<Meal> = draw.chance(0.8) ? { details: { stage: 3 } } : { state: 'closed' }
  return { hoursAgo: 250 + index * 110, ...draw.pick(favourites), ...end }
})

export function addMeal(meal: Meal) {
  // The name must belong to a store in a complete area; with no match, reading `store.record`
  // below throws and the start fails.
  const store = stores.find(({ area, record }) => area.complete && record.storeName === meal.store)!
  const offered = [...store.record.goodsList!, ...tableMealsOf(store.record.id)]
  // Names may not contain spaces, since a space separates name and count: '过油肉拌面 2 碎肉拌面 1' gives
  // two lines, with counts 2 and 1. A name that the store does not offer throws in the next line.
  const goodsInfo = [...meal.goods.matchAll(/(\S+) (\d+)/g)].map(([, name, count]) => {
    const { id, goodsCode, goodsName, img, nowPrice } = offered.find(({ goodsName }) => goodsName === name)!
    const [number, price] = [Number(count), Number(nowPrice)]
    const { classify } = store.record
    return { id, goodsCode, goodsName, img, classify, number, price, payAmount: roundMoney(price * number) }
  })
  // Rounded again after adding, because sums of decimal fractions can be off in the last digits.
  const sum = (field: 'number' | 'payAmount') => roundMoney(goodsInfo.reduce((total, goods) => total + goods[field], 0))
  const { discount: discountAmount = 0 } = meal
  const [totalNumber, baseAmount] = [sum('number'), sum('payAmount')]
  // With goods for 40 and a discount of 5, `baseAmount` and `totalAmount` stay 40 while the order
  // and `payAmount` come to 35.
  const amount = roundMoney(baseAmount - discountAmount)
  const amounts = { totalAmount: baseAmount, baseAmount, payAmount: amount, discountAmount }
  // The delivery code follows from the age: 26 hours give 621000205894. Only stage 3 has a finish
  // time, half an hour after the order. `meal.details` is spread last and so overrides all of
  // these.
  add(meal, {
    kind: 'food',
    title: meal.store,
    amount,
    details: {
      store,
      request: { orderType: 0, goodsInfo, totalNumber, ...amounts, ...meal.request },
      deliveryCode: String(621_000_000_000 + Math.round(meal.hoursAgo * 7919)),
      numberCode: callNumber(),
      finishTime: meal.details?.stage === 3 ? hoursAgo(meal.hoursAgo - 0.5) : undefined,
      ...meal.details,
    },
  })
}

const vouchers: [title: string, price: number, goods?: string][] = [
  ['阿克苏冰糖心苹果提货券', 59.9, '冰糖心苹果'],
  ['吐鲁番无核白葡萄提货券', 45, '无核白葡萄'],
  ['服务区餐饮通用提货券（全疆高速服务区直营门店可用）', 100, '提货券'],
  ['和田灰枣礼盒提货券', 128, '灰枣'],
]
/**
 * Five ends against four vouchers: the first 20 orders show each voucher with each end once. The
 * empty entry leaves the state undefined, for which `add` takes 'paid'.
 */
const ends: Omit<Past<'voucher'>, 'hoursAgo'>[] = [
  { state: 'unpaid' },
  {},
  { state: 'closed', details: { failed: true } },
  { state: 'closed' },
  { state: 'refunded' },
]

/**
 * Index 7 takes the fourth voucher at 128 and the third end, with a count of 2: a closed, failed
 * order of 256, 423 hours old.
 */
function addVouchers(index: number) {
  const [title, price, goods] = vouchers[index % vouchers.length]!
  const { state, details } = ends[index % ends.length]!
  const count = 1 + (index % 3)
  add(
    { hoursAgo: 3 + index * 60, state },
    {
      kind: 'voucher',
      title,
      amount: roundMoney(price * count),
      details: { count, picture: goods && picture('goods', goods), ...details },
    },
  )
}

const diesel = { oil: '0#', price: 7.06 }
/** What the member's own cars take. */
const tank = [
  { oil: '95#', price: 7.97 },
  { oil: '电', price: 1.39 },
]

/** A stop for fuel or a charge, each fifth one with a lorry; each third one was paid in part out of gifts. */
function addStop(index: number) {
  const draw = dice(`stop ${index}`)
  // Takes every third station up to index 15, so the list needs at least 16 entries.
  const station = energyStations[draw.between(0, 5) * 3]!
  const isLorry = index % 5 === 4
  const { oil, price } = isLorry ? diesel : draw.pick(tank)
  // Between 18 and 62 units with two decimals, or nine times as much for a lorry.
  const quantity = roundMoney((draw.between(1800, 6200) / 100) * (isLorry ? 9 : 1))
  // Only odd stops have a discount, of 2 to 18 yuan. The cheapest stop, 18 units at 1.39, costs
  // 25.02, so the amount stays above zero.
  const discount = index % 2 ? draw.between(200, 1800) / 100 : 0
  const gift = index % 3 ? 0 : 20
  add(
    { hoursAgo: index ? 7 + index * 130 : today(7) },
    {
      kind: 'energy',
      title: station.record.name!,
      amount: roundMoney(quantity * price - discount),
      details: { station, oil, quantity, price, gun: draw.between(1, 12), discount, gift },
    },
  )
}

const packages: [title: string, price: number][] = [
  ['高速洗车月卡（含4次精洗）', 99],
  ['服务区餐饮满减券包', 19.9],
  ['充电服务费五折券包', 29.9],
]
const shops = ['天山好物积分商城', '丝路驿站特产旗舰店（乌鲁木齐三坪服务区直营）', '途中便利']

/** Each member may buy this voucher only once, and the first member already has. */
const welcome = kindOf(5)

atStart(() => {
  for (const meal of [...latest(), ...older]) addMeal(meal)
  for (let index = 0; index < 23; index++) addVouchers(index)
  // The age is 380 days in hours. `card` has to name the same kind that `welcome` was looked up
  // by, as it links this purchase to the voucher.
  add(
    { hoursAgo: 380 * 24 },
    { kind: 'voucher', title: welcome.name, amount: 9.9, details: { count: 1, picture: welcome.imageUrl, card: 5 } },
  )
  for (let index = 0; index < 40; index++) addStop(index)
  packages.forEach(([title, amount], index) =>
    add({ hoursAgo: 30 + index * 500 }, { kind: 'couponPackage', title, amount, details: {} }),
  )
  for (let index = 0; index < 9; index++) {
    const title = shops[index % shops.length]!
    // `sale` supplies the amount and details that `add` still needs. The number of packs runs from
    // 1 to 4 and starts over.
    const sold = sale([{ name: '手撕牛肉干', yuan: 39.9, number: 1 + (index % 4) }], { isPickedUp: true, isDone: true })
    add({ hoursAgo: 40 + index * 900 }, { kind: 'goods', title, ...sold })
  }
})
