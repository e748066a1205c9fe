/*
 * Gives the staffed stores a past: three months of meals handed over and coupons taken, and for
 * the first store a set of orders that are still open or ended otherwise. At the start the fixed
 * list of such orders is added first, then each pair of day and store gets its own draw of meals
 * and perhaps a coupon. The position of a store in `staffedStores` ties everything together, as it
 * chooses the menu, the number of meals and part of the delivery code. Times are handled as hours
 * before now and become text only when an order is added.
 */
import dayjs from 'dayjs'
import { atStart } from '../kit'
import type { Member } from '../members'
import { dice } from '../network/dice'
import type { Store } from '../network/stores'
import { addNetworkCoupon, AMOUNT, GOODS, RATE } from '../networkCoupons'
import { staffedStores } from '../staff'
import { hoursToday, timeText, today } from '../times'
import { addMeal, type Meal } from './pastOrders'
import { useCoupon } from './storeStaff'

/**
 * The step between phone numbers keeps them different and within eight digits after the 139: the
 * last one ends in 71659160.
 */
const customers = ['阿依古丽', '赵建国', '古丽娜尔·买买提', '李志强', '王秀兰', '', '巴哈提', '陈思远'].map(
  (name, index): Member => ({
    id: 9001 + index,
    phone: `139${String(20_487_361 + index * 7_310_257).padStart(8, '0')}`,
    passwordHash: '',
    nickname: `途友${index}`,
    name,
  }),
)

/**
 * One menu for each staffed store, in the order of `staffedStores`. Another store there needs
 * another menu here, since `addWriteOffs` looks it up by position without a fallback.
 */
const menus = [
  ['大盘鸡 1 羊肉抓饭 2', '羊肉抓饭 1', '司机暖心套餐 2', '椒麻鸡 1 羊肉抓饭 3 皮牙子拌木耳 2', '大盘鸡 2'],
  ['牛肉面 1 卤鸡腿 1', '番茄鸡蛋面 2'],
  ['拿铁咖啡 2', '美式咖啡 1 柠檬红茶 1'],
]

const offers = [
  { name: '满100减5元', type: AMOUNT, value: 5, from: 100 },
  { name: '天山味道8折券（最高减20元）', type: RATE, value: 8, from: 100, most: 20 },
  { name: '馕坑烤包子兑换券', type: GOODS, value: 0 },
]

const isoTime = (hoursAgo: number) => dayjs().subtract(hoursAgo, 'hour')

/**
 * Adds the orders that a store has handed over `day` days ago, and the coupons that it took: between 10 and 21 h,
 * or until now if `day` is 0.
 */
function addWriteOffs(day: number, place: number) {
  // The name handed to the dice holds both numbers, as in `write-offs 3 1`, so no two calls in the
  // loop below share one.
  const draw = dice(`write-offs ${day} ${place}`)
  const { record: store } = staffedStores[place]!
  // Each call draws another time. At 15:00, a draw of 100 for two days ago gives 15 + 48 - 10 = 53
  // hours, which is 10:00 on that day. For today the result is 10 to 90 % of the hours gone by, so
  // it can't fall into the future.
  const hoursAgo = () =>
    day ? hoursToday() + day * 24 - draw.between(100, 210) / 10 : (hoursToday() * draw.between(1, 9)) / 10
  // The first store gets one to four meals a day, the others one or none. `count` also goes into
  // the delivery code, which keeps codes apart: day 5, place 1 and count 1 make 630000050101.
  for (let count = place ? draw.between(0, 1) : draw.between(1, 4); count > 0; count--) {
    // Kept in a variable because another call would draw again. The meal is ordered 0.7 hours, or
    // 42 minutes, before this time.
    const finished = hoursAgo()
    addMeal({
      hoursAgo: finished + 0.7,
      createTime: timeText(isoTime(finished + 0.7)),
      owner: draw.pick(customers),
      store: store.storeName!,
      goods: draw.pick(menus[place]!),
      discount: draw.chance(0.3) ? draw.between(2, 8) : 0,
      details: {
        stage: 3,
        finishTime: timeText(isoTime(finished)),
        deliveryCode: String(630_000_000_000 + day * 10_000 + place * 100 + count),
      },
    })
  }
  // The first store takes a coupon every other day, counting from today, and the others on about
  // one day in ten.
  if (place ? draw.chance(0.1) : day % 2 === 0) {
    const coupon = addNetworkCoupon(draw.pick(customers), draw.pick(offers))
    useCoupon(staffedStores[place]!, coupon, draw.between(90, 300), isoTime(hoursAgo()))
  }
}

/**
 * Belongs to the second customer, who also owns the second of the orders below, the reservation,
 * because owners are dealt out by index. Moving that entry would part the two.
 */
const phoneNumber = customers[1]!.phone
const tomorrow = () => dayjs().add(1, 'day').format('YYYY/MM/DD 12:30:00')

/** Orders that the first store has not handed over, in all states. */
const others = (): Omit<Meal, 'store'>[] => [
  { hoursAgo: today(3), goods: '大盘鸡 1 羊肉抓饭 2 椒麻鸡 1', request: { tableInfo: { storeTableName: 'B06' } } },
  { hoursAgo: 3.5, goods: '羊肉抓饭 2', request: { orderType: 1, reserveTime: tomorrow(), phoneNumber } },
  { hoursAgo: today(4), goods: '司机暖心套餐 3', details: { stage: 2 }, request: { remark: '多放辣椒，米饭要软的' } },
  {
    hoursAgo: 5,
    goods: '',
    request: {
      goodsInfo: [
        { goodsName: '羊肉抓饭', number: 1, payAmount: 0, payIntegral: 3200 },
        { goodsName: '大盘鸡', number: 1, payAmount: 68, payIntegral: 3000 },
      ],
      totalNumber: 2,
      payAmount: 68,
      baseAmount: 68,
      payIntegral: 6200,
      totalIntegral: 6200,
    },
  },
  { hoursAgo: 6, goods: '', request: { payAmount: 45, baseAmount: 45 } },
  { hoursAgo: 7, state: 'unpaid', goods: '大盘鸡 1' },
  { hoursAgo: 8, state: 'paying', goods: '羊肉抓饭 4' },
  { hoursAgo: 9, goods: '椒麻鸡 2', details: { stage: 4 } },
  { hoursAgo: 10, state: 'refunded', goods: '大盘鸡 1' },
  { hoursAgo: 11, state: 'closed', goods: '皮牙子拌木耳 1' },
]

atStart(() => {
  const [{ record }] = staffedStores as [Store]
  // Owners repeat after eight orders. `details` is merged after `...meal`, so that a meal with
  // details of its own, such as a stage, still gets a delivery code. The codes start at 640
  // billion, above all those of `addWriteOffs`.
  others().forEach((meal, index) =>
    addMeal({
      owner: customers[index % customers.length],
      store: record.storeName!,
      ...meal,
      details: { deliveryCode: String(640_000_000_000 + index * 7919), ...meal.details },
    }),
  )
  for (let day = 0; day < 92; day++) staffedStores.forEach((_, place) => addWriteOffs(day, place))
})
