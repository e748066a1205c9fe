/*
 * Lets the staff of a store take pick-up codes and coupon codes, undo that, and read lists and
 * totals of it. Requests that name a store go through `storeOf`, which ties them to the member's
 * own stores. Meal orders keep their state in `foodOrders`, while coupons that were taken are kept
 * here in `couponUses`, with the time on the coupon itself. A code is first looked up among the
 * orders and then treated as a coupon. The lists and figures are worked out anew from these two
 * sources on each request.
 */
import dayjs from 'dayjs'
import {
  cancelWriteOffCodeAPI,
  getCouponWriteOffPageAPI,
  getOrderWaitWriteOffPage,
  getOrderWriteOffPageAPI,
  getStoreWriteOffSaleAPI,
  getStoreWriteOffTotalApi,
  getUserStoreAPI,
  getWriteOffInfoAPI,
  updateStoreStatusAPI,
  writeOffCodeAPI,
} from '@/api/lzApi'
import type { CouponWriteOff, Sent } from '@/types'
import { roundMoney } from '@/utils/money'
import { action, appPage, link } from '../control'
import { answer, type Call, on, page, Refusal, state } from '../kit'
import { member, memberOf } from '../members'
import type { Store } from '../network/stores'
import { tableMeals } from '../network/tableMeals'
import { AMOUNT, type NetworkCoupon, RATE, savingOf, usableCoupon } from '../networkCoupons'
import { orders } from '../orders'
import { staffedStores, storesOf } from '../staff'
import { timeText } from '../times'
import { type FoodOrder, handOver, savedOn, staffRecord, statusOf, storeOrders, takeBack, waits } from './foodOrders'
import { addMeal } from './pastOrders'

/** A coupon that a store has taken, and the bill that it was for. */
interface CouponUse {
  store: Store
  coupon: NetworkCoupon
  orderno: string
  bill: number
}

const couponUses = state<CouponUse[]>(() => [])

export function useCoupon(store: Store, coupon: NetworkCoupon, bill: number, time = dayjs()) {
  // The time on the coupon is what the lists filter and sort by, so it must be set together with
  // the entry in `couponUses`.
  coupon.usedAt = timeText(time)
  // For a coupon that is exchanged for goods, the store gets no money.
  const isPaid = coupon.type === AMOUNT || coupon.type === RATE
  couponUses.push({ store, coupon, bill: isPaid ? bill : 0, orderno: `HX${time.format('YYYYMMDDHHmmssSSS')}` })
}

/** The store that a request names; only its staff get an answer. */
function storeOf(call: Call): Store {
  // Ids are compared as text, since a request may carry a number or a string.
  const found = storesOf(member(call)).find(({ record }) => String(record.id) === String(call.data.storeId))
  if (!found) throw new Refusal('您不是该门店的工作人员')
  return found
}

/** Whether a moment lies between two others. Without one of them, there is no limit on that side. */
function within(start: string | undefined, end: string | undefined) {
  // Times are compared as text, which works while both sides share a format that runs from year to
  // second. A missing time counts as empty: it fails any start, but passes if there is just an
  // end.
  return (time = '') => (!start || time >= start) && (!end || time <= end)
}
/**
 * Start and end are chosen separately, and `startTime` and `endTime` win over the `finish` names
 * if a request has both.
 */
const writtenOffWithin = ({ startTime, endTime, finishStartTime, finishEndTime }: Call['data']) =>
  within(startTime || finishStartTime, endTime || finishEndTime)

const ordersOf = (store: Store) => storeOrders().filter(({ details }) => details.store === store)

/** Sends a page of a list, the newest first. If the request names no `limit`, the page holds the whole list. */
function listed<Item>(items: Item[], timeOf: (item: Item) => string | undefined, { limit, ...data }: Call['data']) {
  // This sorts the given array in place, so callers must pass a fresh one, as the results of
  // `filter` are. Passing `couponUses` itself would reorder it. Items without a time go last.
  const sorted = items.sort((a, b) => (timeOf(b) ?? '').localeCompare(timeOf(a) ?? ''))
  return page(sorted, { ...data, limit: limit || items.length })
}

const writtenOffOrders = (call: Call) => {
  const isAsked = writtenOffWithin(call.data)
  return ordersOf(storeOf(call)).filter(order => statusOf(order) === 3 && isAsked(order.details.finishTime))
}
const writtenOffCoupons = (call: Call) => {
  const [store, isAsked] = [storeOf(call), writtenOffWithin(call.data)]
  return couponUses.filter(use => use.store === store && isAsked(use.coupon.usedAt))
}

// The goods are blanked in a copy, so the store's own record keeps them.
on(getUserStoreAPI, call => storesOf(member(call)).map(({ record }) => ({ ...record, goodsList: undefined })))

on(updateStoreStatusAPI, call => {
  // This writes to the shared record of the store, so whatever reads that record sees the new
  // status.
  storeOf(call).record.businessStatus = Number(call.data.status)
})

/** Values of `type`: the figures are for orders (also without a `type`) or for coupons. Any other number means both. */
const [ORDERS, COUPONS] = [2, 3]

on(getStoreWriteOffSaleAPI, call => {
  // A missing, zero or unreadable type becomes ORDERS. As it can't equal both constants, at least
  // one of the two lists below is built, and with it the check of the staff in `storeOf` is made.
  const type = Number(call.data.type) || ORDERS
  const sales = [
    ...(type === COUPONS ? [] : writtenOffOrders(call)).map(order => ({
      paid: Number(order.details.request.payAmount),
      saved: savedOn(order),
    })),
    ...(type === ORDERS ? [] : writtenOffCoupons(call)).map(({ coupon, bill }) => {
      // With a bill of 100 and a saving of 20, the member paid 80, and 20 goes into the discount.
      const saved = savingOf(coupon, bill)
      return { paid: bill - saved, saved }
    }),
  ]
  // Rounding happens once, after adding, so that small errors of the single sales don't pile up.
  const sum = (field: 'paid' | 'saved') => roundMoney(sales.reduce((total, sale) => total + sale[field], 0))
  return { amount: sum('paid'), total: sales.length, discount: sum('saved') }
})

/** When the member is expected: at the reserved time, or without one from the payment on. */
const dueTime = ({ details, payTime }: FoodOrder) => details.request.reserveTime?.replaceAll('/', '-') ?? payTime

on(getStoreWriteOffTotalApi, call => {
  const isAsked = writtenOffWithin(call.data)
  // The same range is held against different times: the due time for orders that wait, the finish
  // time for those handed over.
  const waiting = ordersOf(storeOf(call)).filter(order => waits(order) && isAsked(dueTime(order)))
  return { waitTotal: waiting.length, useTotal: writtenOffOrders(call).length }
})

on(getOrderWriteOffPageAPI, call => {
  const found = listed(writtenOffOrders(call), ({ details }) => details.finishTime, call.data)
  return { ...found, records: found.records.map(staffRecord) }
})

const couponRecord = ({ orderno, coupon }: CouponUse): Sent<CouponWriteOff> => ({
  orderno,
  createTime: coupon.usedAt,
  updateTime: coupon.usedAt,
  couponName: coupon.name,
  userName: coupon.owner.name || coupon.owner.nickname,
  userPhone: coupon.owner.phone,
  entityCode: coupon.code,
})

on(getCouponWriteOffPageAPI, call => {
  const found = listed(writtenOffCoupons(call), ({ coupon }) => coupon.usedAt, call.data)
  return { ...found, records: found.records.map(couponRecord) }
})

on(getOrderWaitWriteOffPage, call => {
  const { status, reserveStarTime, reserveEndTime, payStartTime, payEndTime } = call.data
  const timeOf = (order: FoodOrder) => order.payTime ?? order.createTime
  // Each status has a list and the time to sort it by. They are functions so that just the chosen
  // one is built. Any other status, or none, falls back to `everything`, which goes by the time of
  // payment.
  const lists: Record<string, () => [FoodOrder[], typeof dueTime]> = {
    1: () => [
      ordersOf(storeOf(call)).filter(order => waits(order) && within(reserveStarTime, reserveEndTime)(dueTime(order))),
      dueTime,
    ],
    3: () => [writtenOffOrders(call), ({ details }) => details.finishTime],
  }
  const everything = (): [FoodOrder[], typeof dueTime] => [
    ordersOf(storeOf(call)).filter(order => within(payStartTime, payEndTime)(timeOf(order))),
    timeOf,
  ]
  // The pair of list and time function fills the first two parameters of `listed`.
  const found = listed(...(lists[status] ?? everything)(), call.data)
  return { ...found, records: found.records.map(staffRecord) }
})

const refusals: Record<number, string> = { 3: '该订单已核销', 4: '该订单正在退款', 5: '该订单已退款' }

/** The order to hand over for a pick-up code, or nothing if no order has this code. */
function waitingOrder(store: Store, code: unknown): FoodOrder | undefined {
  // The search covers the orders of all stores, so that a code of another store gets its own
  // refusal. A code that no order has gives undefined, which tells the callers to try it as a
  // coupon.
  const meant = storeOrders().filter(({ details }) => details.deliveryCode === String(code))
  if (!meant.length) return undefined
  const order = meant.find(({ details }) => details.store === store)
  if (!order) throw new Refusal('该订单不属于当前门店')
  // A status without an entry in `refusals` is reported as not paid.
  if (!waits(order)) throw new Refusal(refusals[statusOf(order)] ?? '该订单未支付')
  return order
}

const descriptions = new Map(tableMeals.map(({ record, detail }) => [record.id, detail]))

on(getWriteOffInfoAPI, call => {
  const { code } = call.data
  const order = waitingOrder(storeOf(call), code)
  if (order) {
    // The request holds no description of a meal, so it is added by id; a line whose id is not
    // among `tableMeals` gets none.
    const goodsInfo = order.details.request.goodsInfo.map((line: { id: number; payAmount: number }) => ({
      ...line,
      totalAmount: line.payAmount,
      detail: descriptions.get(line.id),
    }))
    return answer({ codeType: 1, orderBase: staffRecord(order), goodsInfo })
  }
  // The one `value` goes to a different field by type: an amount to `couponValue`, a rate to
  // `discountRule`. Other types fill neither.
  const { name, type, value, from, most, owner } = usableCoupon(code)
  return answer({
    codeType: 2,
    data: {
      couponName: name,
      preferentialType: type,
      limitAmount: from ?? 0,
      couponValue: type === AMOUNT ? value : undefined,
      discountRule: type === RATE ? value : undefined,
      discountLimit: most ?? 0,
      userName: owner.name || owner.nickname,
      userPhone: owner.phone,
    },
  })
})

on(writeOffCodeAPI, call => {
  const { code, money } = call.data
  const store = storeOf(call)
  const order = waitingOrder(store, code)
  // The bill in `money` matters just for a coupon; a missing or unreadable one counts as 0. For an
  // order, the amount is already in its request.
  if (order) handOver(order)
  else useCoupon(store, usableCoupon(code), Number(money) || 0)
})

on(cancelWriteOffCodeAPI, call => {
  const staffed = storesOf(member(call))
  // Stores are compared by identity, so `storesOf` must return the same objects that orders and
  // coupon uses hold.
  const isMeant = (store: Store, own: string) => staffed.includes(store) && own === String(call.data.code)
  // Stores that share an order also share its code. So the store that has handed over its part last takes that back.
  const [order] = storeOrders()
    .filter(order => isMeant(order.details.store, order.details.deliveryCode) && statusOf(order) === 3)
    .sort((one, other) => other.details.finishTime!.localeCompare(one.details.finishTime!))
  // If both an order and a coupon match the code, the order is taken back and the coupon stays
  // used.
  const use = couponUses.findIndex(({ store, coupon }) => isMeant(store, coupon.code))
  if (order) {
    takeBack(order)
  } else if (use >= 0) {
    // Both traces of the use must go: an entry left in `couponUses` would still count in the
    // sales. The time is cleared first, because after the removal the index no longer points to
    // this use.
    couponUses[use]!.coupon.usedAt = undefined
    couponUses.splice(use, 1)
  } else throw new Refusal('该券码未核销')
})

action('Store staff', 'orderToHandOver', 'A paid order at 绿洲大盘鸡; gives its pick-up code', () => {
  // The number of orders makes the code change as orders are added: with 25 of them it is
  // 650000000025. It is read before `addMeal` runs.
  const deliveryCode = String(650_000_000_000 + orders.length)
  addMeal({
    hoursAgo: 0,
    owner: memberOf('13800000002'),
    store: staffedStores[0]!.record.storeName!,
    goods: '大盘鸡 1 羊肉抓饭 2 椒麻鸡 1',
    details: { deliveryCode },
  })
  return deliveryCode
})

link('Store staff', 'Applications to open a store', appPage('pagesLz/applysettlement/index'))
link(
  'Store staff',
  'Data analysis',
  appPage('pagesMerchant/dataanalysis/index', { storeId: staffedStores[0]!.record.id }),
)
