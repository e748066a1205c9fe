/*
 * Takes food orders from their creation through changes and payment to the hand-over, and shows
 * them to members and to the staff of stores. The app's request is kept in `details`, and records,
 * sums and status are derived from it. An order for table meals of several stores stays one order
 * for the member, while `share` divides it into `parts`, which `storeOrders` presents as orders of
 * their own. What follows a payment, such as spending coupons and clearing bought goods from the
 * cart, stands in `whenPaid.food`.
 */
import { randomInt } from 'node:crypto'
import {
  cancleNoPayOrderApi,
  createBaseOrderApi,
  getOrderBaseInfoApi,
  getOrderUsableActivityApi,
  getUserOrderPageApi,
  payOrderBaseApi,
  saveOrderDiscouontInfoApi,
} from '@/api/lzApi'
import { couponsAreSortedOptimally, getNoCouponListByCardIdAndShopId } from '@/api/mealCardApi'
import type { FoodOrderRecord, Sent } from '@/types'
import { roundMoney } from '@/utils/money'
import { action, appPage, link } from '../control'
import { answer, on, page, Refusal } from '../kit'
import { card } from '../memberCard'
import { member } from '../members'
import { type Store, stores } from '../network/stores'
import { tableMeals } from '../network/tableMeals'
import { AMOUNT, RATE, savingOf, spendOn, usableCoupon, usableCoupons } from '../networkCoupons'
import {
  addOrder,
  callNumber,
  cancelOrder,
  mustBeOpen,
  type Order,
  orderOf,
  orders,
  outcomes,
  ownOrders,
  payRequest,
  whenPaid,
} from '../orders'
import { points, rewardPayment } from '../points'
import { AT_COUNTER, mustBeInStock } from '../pointsStock'
import { storesOf } from '../staff'
import { inDays, timeText } from '../times'
import { cartOf } from './cart'

export type FoodOrder = Order<'food'>

export const isFood = (order: Order): order is FoodOrder => order.kind === 'food'

/** Whether the order is for goods that a store at a service area sells for points. */
export const isForPoints = ({ details }: FoodOrder) => details.request.payName === AT_COUNTER

/** Takes the points at once; what is left to pay in yuan is paid when the member collects the goods. */
export function payAtCounter(order: FoodOrder) {
  // The stock is checked before any points are taken, so a refusal here costs the member nothing.
  mustBeInStock(order.details.request)
  // Has to be set before the order counts as paid, because `whenPaid.food` gives no reward for
  // this `payName`.
  order.payName = AT_COUNTER
  points.pay(order.owner, Number(order.details.request.payIntegral), order)
  outcomes.paid(order)
}
const RESERVED = 1

/**
 * These apply to orders that are not paid. The -1 of an order in payment is raised to 0 when the
 * member's list is filtered, so it appears there among the unpaid ones.
 */
const statuses = { unpaid: 0, paying: -1, refunded: 5, closed: 6 }
/**
 * An order with parts is done once all its parts are; otherwise its own stage decides. Parts have
 * no parts themselves, so this goes only one level deep.
 */
const isDone = ({ stage, parts }: FoodOrder['details']): boolean => parts?.every(isDone) ?? stage === 3
/**
 * A paid order without a stage counts as 1. If one of two stores has handed over its part, the
 * whole order is still not done and stays at 1, while the split order of that store already shows
 * 3.
 */
export const statusOf = ({ state, details }: FoodOrder) =>
  state === 'paid' ? (isDone(details) ? 3 : (details.stage ?? 1)) : statuses[state]

function record(order: FoodOrder): Sent<FoodOrderRecord> {
  const { orderno, state, owner, payName, createTime, payTime, details } = order
  const { request, store, deliveryCode, numberCode, parts = [details], odd } = details
  // The codes for collecting the goods are given out only while the order is paid.
  const isPaid = state === 'paid'
  // The latest part finishes the order, so the last of the sorted times is used, and only when
  // every part is done.
  const finishTimes = parts.map(({ finishTime }) => finishTime).sort()
  return {
    orderno,
    status: statusOf(order),
    orderType: request.orderType ?? (payName === AT_COUNTER ? RESERVED : 0),
    payName,
    createTime,
    payTime,
    finishTime: isDone(details) ? finishTimes.at(-1) : undefined,
    reserveTime: request.reserveTime,
    phoneNumber: request.phoneNumber,
    remark: request.remark,
    member: owner.name || owner.nickname,
    totalAmount: request.totalAmount,
    baseAmount: request.baseAmount,
    payAmount: request.payAmount,
    discountAmount: request.discountAmount,
    totalIntegral: request.totalIntegral,
    payIntegral: request.payIntegral,
    discountIntegral: request.discountIntegral,
    discount: (request.couponInfo?.[0]?.discount ?? 0) + (request.promotionInfo?.[0]?.discount ?? 0),
    storeDiscount: 0,
    totalNumber: request.totalNumber,
    goodsInfo: JSON.stringify(request.goodsInfo),
    couponInfo: request.couponInfo,
    promotionInfo: request.promotionInfo,
    deliveryCode: isPaid ? deliveryCode : undefined,
    numberCode: isPaid ? numberCode : undefined,
    storeId: store.record.id,
    storeName: store.record.storeName,
    storeIcon: store.record.logo,
    storeTableName: request.tableInfo?.storeTableName,
    serviceAreaChild: store.area.code,
    serviceAreaChildName: store.area.record.serviceAreaName,
    serviceAreaDirection: store.area.record.rowDirection,
    channelName: '会员系统',
    ...odd,
  }
}

/** What coupons and promotions have taken off an order. */
export const savedOn = ({ details: { request } }: FoodOrder) =>
  roundMoney(Number(request.baseAmount) - Number(request.payAmount))

/** The order as the store's staff see it: with one sum for all reductions, and always with a phone number. */
export const staffRecord = (order: FoodOrder): Sent<FoodOrderRecord> => ({
  ...record(order),
  discountAmount: savedOn(order),
  phoneNumber: order.details.request.phoneNumber || order.owner.phone,
})

/**
 * The store of each table meal, by the number of the meal. Goods that are not in this map belong
 * to the store that the order was made at.
 */
const sellers = new Map(tableMeals.map(({ record, store }) => [record.id, store]))

/** Table meals of several stores are ordered together: each store gets its own lines, and its part of the reductions. */
function share({ details }: FoodOrder) {
  const { request, store: first } = details
  const sellerOf = ({ id }: { id: number }) => sellers.get(id) ?? first
  // The set keeps the stores in the order of their first line, and `storeOrders` numbers the parts
  // by it, as `-1`, `-2` and so on.
  const involved = [...new Set<Store>(request.goodsInfo.map(sellerOf))]
  if (involved.length < 2) return
  // What is still to be divided. Both sums shrink with each store, so that rounding differences
  // don't add up.
  let [base, paid] = [Number(request.baseAmount), Number(request.payAmount)]
  details.parts = involved.map(store => {
    const goodsInfo = request.goodsInfo.filter((line: { id: number }) => sellerOf(line) === store)
    const sum = (field: string) =>
      roundMoney(goodsInfo.reduce((total: number, line: Record<string, number>) => total + line[field]!, 0))
    const baseAmount = sum('baseAmount')
    // With a base of 30 and 20 paid, a store with goods for 10 gets 20 × 10 / 30 = 6.67. Then 20
    // and 13.33 are left, so a second store with goods for 20 gets 13.33, and the parts add up to
    // 20 again.
    const payAmount = roundMoney((paid * baseAmount) / base)
    base -= baseAmount
    paid -= payAmount
    const sums = { totalNumber: sum('number'), totalAmount: sum('totalAmount'), baseAmount, payAmount }
    // `parts` is cleared so that a part looks like an order of a single store to `isDone` and
    // `record`.
    return { ...details, parts: undefined, store, request: { ...request, ...sums, goodsInfo } }
  })
}

/** All food orders as stores see them: an order from several stores is split into one for each. */
export const storeOrders = (): FoodOrder[] =>
  orders.filter(isFood).flatMap(
    order =>
      order.details.parts?.map((details, index) => ({
        ...order,
        orderno: `${order.orderno}-${index + 1}`,
        details,
      })) ?? order,
  )

on(createBaseOrderApi, call => {
  const { data } = call
  // Compared as text, so the number of the store may come as a number or a string.
  const store = stores.find(({ record }) => String(record.id) === String(data.storeId))
  if (!store || !data.goodsInfo?.length) throw new Refusal('订单商品有误，请重新下单')
  const isTableMeal = ({ id }: { id: number }) => sellers.has(id)
  // Goods for points need only be in stock. For other orders, a store without online orders is
  // accepted if every line is a table meal.
  if (data.payName === AT_COUNTER) mustBeInStock(data)
  else if (!store.record.isOnlineOrder && !data.goodsInfo.every(isTableMeal))
    throw new Refusal('当前店铺暂不支持在线订单')
  // `baseAmount` stands before the spread of `data`, so it falls back to `totalAmount` only when
  // the request brings none of its own. `share` needs it for dividing the reductions.
  const order = addOrder({
    kind: 'food',
    owner: member(call),
    title: store.record.storeName!,
    amount: Number(data.payAmount),
    details: {
      request: { baseAmount: data.totalAmount, ...data },
      store,
      deliveryCode: String(randomInt(1e11, 1e12)),
      numberCode: callNumber(),
    },
  })
  share(order)
  return { orderno: order.orderno, storeIcon: store.record.logo }
})

on(getOrderUsableActivityApi, call => {
  const owner = member(call)
  const bill = Number(call.data.payAmount)
  // A coupon without a threshold counts as one from 0. One whose threshold equals the bill is
  // usable, just as the promotion applies from exactly 30.
  const usable = usableCoupons(owner).filter(({ type, from = 0 }) => (type === AMOUNT || type === RATE) && from <= bill)
  return {
    coupons: usable.map((coupon, index) => ({
      couponId: index + 1,
      couponName: coupon.name,
      entityCode: coupon.code,
      discount: coupon.type === AMOUNT ? coupon.value : savingOf(coupon, bill),
      couponLimit: coupon.from ?? 0,
      couponMost: coupon.most ?? '0.00',
    })),
    promotions: bill >= 30 ? [{ promotionName: '满30减5', limitId: 12, discount: 5 }] : [],
  }
})

const day = (days: number) => inDays(days).slice(0, 10).replaceAll('-', '.')
/**
 * Worked out once, when the module loads, and shared by the coupons below.
 */
const validity = { expStartTime: day(-90), expEndTime: day(270) }

on(couponsAreSortedOptimally, () => [
  { id: 1, discount: 10, threshold: 60, couponType: 0, ...validity, stores: [{ storeName: '天山美食大院' }] },
  { id: 2, discount: 5, couponType: 1, ...validity },
])
on(getNoCouponListByCardIdAndShopId, () => [{ id: 3, discount: 50, threshold: 300, couponType: 0, ...validity }])

const food = (call: Parameters<typeof member>[0]) => orderOf(call, 'food')

/** Changes an order before its payment: fields of the new request replace those that the app has sent earlier. */
function update(order: FoodOrder, data: FoodOrder['details']['request']) {
  // An order that is already paid is left as it is, without an error, so a repeated request cannot
  // change what was paid for.
  mustBeOpen(order)
  if (order.state === 'paid') return
  // The results are not used: each code is only checked, before anything in the order is changed.
  for (const { couponCode } of data.couponInfo ?? []) usableCoupon(couponCode)
  // A request with a new sum names all coupons and promotions that are in it, so that the earlier ones are void.
  const former =
    'payAmount' in data ? { ...order.details.request, couponInfo: [], promotionInfo: [] } : order.details.request
  // A request with only a remark keeps the earlier coupon and sum. One with a `payAmount` but no
  // `couponInfo` drops the coupon, since `former` then starts with empty lists.
  order.details.request = { ...former, ...data }
  // The parts hold their own sums, so they must be divided anew from the changed request.
  share(order)
  order.amount = Number(order.details.request.payAmount)
  order.payName = data.payName
}

on(saveOrderDiscouontInfoApi, call => {
  update(food(call), call.data)
  return null
})

on(payOrderBaseApi, call => {
  const order = food(call)
  // The update comes first so that points are taken for the request as it is now. The check of the
  // state keeps a repeated request from taking them twice.
  update(order, call.data)
  if (call.data.payName === AT_COUNTER && order.state !== 'paid') payAtCounter(order)
  return payRequest(order, call.data.payName)
})

/** An order shows to its member, and to the staff of its store. */
function shown(call: Parameters<typeof member>[0]): FoodOrder {
  const who = member(call)
  // A member's own order is not treated as a staff order, even if they work at its store. The
  // staff's search runs over the split orders, so an `orderno` ending in `-2` finds the second
  // store's part.
  const isStaffed = ({ owner, details }: FoodOrder) => owner !== who && storesOf(who).includes(details.store)
  return storeOrders().find(order => order.orderno === call.data.orderno && isStaffed(order)) ?? food(call)
}

on(getOrderBaseInfoApi, call => {
  const order = shown(call)
  const { couponInfo, promotionInfo } = order.details.request
  return answer({
    orderBase: order.owner === member(call) ? record(order) : staffRecord(order),
    discountInfo: [
      ...(couponInfo ?? []).map((coupon: Record<string, never>) => ({
        type: 1,
        name: coupon.couponName,
        dataIdent: coupon.couponCode,
        discountAmount: coupon.discount,
      })),
      ...(promotionInfo ?? []).map((promotion: Record<string, never>) => ({
        type: 2,
        name: promotion.promotionName,
        dataIdent: String(promotion.limitId),
        discountAmount: promotion.discount,
      })),
    ],
  })
})

// Coupons are spent only here, so an order that is never paid leaves them usable. Orders with the
// counter's `payName` bring no reward for the payment.
whenPaid.food = order => {
  const { orderno, owner, amount, details, payName } = order
  for (const { couponCode } of details.request.couponInfo ?? []) spendOn(orderno, couponCode)
  if (payName !== AT_COUNTER) rewardPayment(owner, amount, order)
  const counts = cartOf(owner)
  for (const { id, number } of details.request.goodsInfo) {
    // Five in the cart and two bought leave three. If no more are in the cart than were bought,
    // the entry goes; goods that were never in the cart end there too, harmlessly.
    if (counts[id]! > number) counts[id]! -= number
    else delete counts[id]
  }
}

on(getUserOrderPageApi, call => {
  const { status = '' } = call.data
  // Without a status, all of the member's orders are listed. Status 0 also finds those at -1.
  const found = ownOrders(member(call), isFood).filter(
    order => status === '' || Math.max(0, statusOf(order)) === Number(status),
  )
  return page(found.map(record), call.data)
})

on(cancleNoPayOrderApi, call => cancelOrder(food(call)))

/**
 * For goods for points, the sum that `handOver` took from the card goes back to it. Without its
 * stage, a paid order that has no parts counts as 1 again.
 */
export function takeBack(order: FoodOrder) {
  if (isForPoints(order)) card.giveBack(order, order.amount)
  Object.assign(order.details, { stage: undefined, finishTime: undefined })
}

/**
 * Paid, but not handed over yet.
 */
export const waits = (order: FoodOrder) => [1, 2].includes(statusOf(order))
/** Goods for points may also cost some yuan. They are paid only now, from the member's card. */
export function handOver(order: FoodOrder) {
  // The card is charged before anything is marked, so an error from it leaves the goods waiting.
  const { owner, amount, details } = order
  if (isForPoints(order)) card.pay(owner, amount, order)
  // For a split order from `storeOrders`, `details` is the very part of the original order, so
  // only that store's part is marked, and the member's order sees it. The original order marks all
  // its parts at once.
  for (const part of details.parts ?? [details]) Object.assign(part, { stage: 3, finishTime: timeText() })
}

action('Orders', 'handOver', 'The store hands over the newest paid order of food', () => {
  const order = orders.filter(isFood).find(waits)
  if (!order) throw new Refusal('There is no paid order of food.')
  handOver(order)
  return order.orderno
})

action('Orders', 'showHandOver', 'What the staff see once an order is handed over', () => {
  const order = orders.filter(isFood).find(order => statusOf(order) === 3)
  if (!order) throw new Refusal('No order of food has been handed over.')
  return appPage('pagesMerchant/order/success', { orderno: order.orderno })
})

link('Orders', 'Asking for a refund', appPage('pagesLz/order/refund'))
link(
  'Orders',
  'Choosing a coupon for a meal',
  appPage('pagesShop/menu/coupon', { storeId: stores[0]!.record.id, price: 60 }),
)
link('Orders', 'A remark for the store', appPage('pagesShop/menu/storedetails'))
