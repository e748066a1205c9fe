/*
 * Serves the app's requests about goods bought with points, yuan or both: lists, details, payment,
 * cancelling, receipt and delivery tracking. A request names an order by its number, `named` or
 * `namedSale` finds it, and `row` and `whole` turn its state into the codes that the app shows.
 * Food orders from stores that sell for points pass through `collected` for display, so both kinds
 * share one path. The actions at the end play the shop's part and work on the first order in
 * `orders` that fits.
 */
import {
  appOfflineOrderInfo,
  cancelDeliverOrder,
  cancelOnlineTakeOrder,
  getAppOfflineOrder,
  getDeliverOrder,
  getDeliverOrderInfo,
  getDeliveryInfo,
  offlineOrderReceiveOk,
  payDistributionOrder,
  payOnlineOrder,
} from '@/api/shopApi'
import type { PointsOrder, Sent } from '@/types'
import { action, appPage } from '../control'
import { type Call, on, page, picture, Refusal } from '../kit'
import { member } from '../members'
import { areas } from '../network/serviceAreas'
import { cancelOrder, mustBeOpen, type Order, orderOf, orders, outcomes, ownOrders, wechat, whenPaid } from '../orders'
import { points } from '../points'
import { collected, moveOn, parcelAfter, type PointsSale } from '../pointsSales'
import { timeText } from '../times'
import { type FoodOrder, handOver, isFood, isForPoints, payAtCounter } from './foodOrders'

export type Sold = Order<'goods'>

const [PICK_UP, DELIVERY] = [1, 2]
/**
 * The numbers serve twice: `list` filters by them, and they are the `orderType` that the order
 * page and the refund rows receive.
 */
export const kindOf = ({ details }: Sold) => (details.isPickedUp ? PICK_UP : DELIVERY)
export const isGoods = (order: Order): order is Sold => order.kind === 'goods'

/** Members see two kinds of orders in one list: from the points shop itself, and from stores that sell for points. */
const isSale = (order: Order): order is Sold | FoodOrder => isGoods(order) || (isFood(order) && isForPoints(order))
const saleOf = (order: Sold | FoodOrder): Sold => (isFood(order) ? collected(order) : order)

/**
 * Used as the place of collection for orders without a store. One service area must be complete,
 * or `row` fails on such an order.
 */
const collectedAt = areas.find(({ complete }) => complete)!

const [PAID, UNPAID, REFUNDED, CANCELLED, CLOSED] = [1, 2, 3, 4, 5]
const [DONE, WAITING, ON_ITS_WAY] = [1, 2, 3]
const [AT_COUNTER, IN_WECHAT, WITHOUT_YUAN] = [1, 2, 6]

/**
 * A closed order splits on `isCancelled`, which `cancel` sets: with the flag it gives 4, without
 * it 5. An order in `paying` still counts as unpaid.
 */
function payStatusOf({ state, details }: Sold): number {
  if (state === 'closed') return details.isCancelled ? CANCELLED : CLOSED
  return { unpaid: UNPAID, paying: UNPAID, paid: PAID, refunded: REFUNDED }[state]
}

/**
 * The order of the tests matters: a received delivery still has its parcel, so `isDone` must be
 * asked first. Orders that are not paid have no stage at all.
 */
function stageOf({ state, details }: Sold): number | null {
  if (state !== 'paid') return null
  if (details.isDone) return DONE
  return details.parcel ? ON_ITS_WAY : WAITING
}

/**
 * Relies on the trace having its newest entry first. With an empty trace the parcel's number and
 * company still go out, but `expressInfo` and `status` are undefined.
 */
function deliverysOf({ parcel }: PointsSale) {
  if (!parcel) return null
  const [newest] = parcel.trace
  return {
    expressNumber: parcel.number,
    logisticsCompany: parcel.company,
    expressInfo: newest && JSON.stringify(newest),
    status: newest?.statusCode as number | undefined,
  }
}

/** A row of the list. */
export function row(order: Sold): Sent<PointsOrder> {
  const { orderno, title, amount, createTime, details } = order
  const store = details.from?.store
  const { serviceAreaName, rowDirection, latitude: lat, longitude: lng } = (store?.area ?? collectedAt).record
  // For a delivery this is not an object, and spreading it into the row adds no address or
  // position.
  const place = details.isPickedUp && { address: `${serviceAreaName}（${rowDirection}）`, lat, lng }
  // `tableTime` is the month without its dash, so a `createTime` that begins with 2025-03 gives
  // 202503. `payment` looks at the amount first: only an order that costs yuan is told apart by
  // whether it has a store.
  return {
    id: orderno,
    orderNumber: orderno,
    tableTime: createTime.slice(0, 7).replace('-', ''),
    shopId: store?.record.id ?? 1001,
    shopName: title,
    ...place,
    type: 1,
    payment: amount ? (store ? AT_COUNTER : IN_WECHAT) : WITHOUT_YUAN,
    payStatus: payStatusOf(order),
    ...(details.isPickedUp ? { pickStatus: stageOf(order) } : { deliveryStatus: stageOf(order) }),
    refundStatus: details.refund?.state ?? null,
    updateRecordStatus: details.addressChange ?? null,
    refuseReason: details.addressChange === 2 ? '新地址超出配送范围，请选择新疆境内的地址' : undefined,
    integrate: details.points,
    paymentAmount: amount.toFixed(2),
    number: details.count,
    comList: details.lines.map(({ icon, goodsName }) => ({ headIcon: icon, name: goodsName })),
    deliverys: deliverysOf(details),
    createTime,
  }
}

function whole(order: Sold): Sent<PointsOrder> {
  const { orderno, payTime, details } = order
  const { lines, points, freight, from } = details
  // Without a store, the code is made from the last 12 digits of the order number. `Number` drops
  // leading zeros, so 000000004711 becomes 4711.
  const collection = {
    deliveryCode: from?.code ?? Number(orderno.slice(-12)),
    storeIcon: from?.store.record.logo ?? picture('goods', 'U型枕'),
  }
  return {
    ...row(order),
    details: lines,
    comType: points ? 1 : 2,
    freight,
    couponAmount: 0,
    payTime,
    ...(details.isPickedUp ? collection : { shopUserAddress: details.address }),
  }
}

function list(call: Call, kind: number) {
  const { payStatus, pickStatus, deliveryStatus, beginTime, endTime } = call.data
  // A pick-up list sends `pickStatus`, a delivery list `deliveryStatus`. If both are empty this is
  // 0, and the stage filter lets everything through.
  const stage = Number(pickStatus || deliveryStatus)
  // Sales are converted before filtering, because the filters read the details of a goods order.
  // Times are compared as text, so both bounds must come in the format of `createTime`; a missing
  // bound matches nothing. The stage filter only separates done from not done: asking for 2 also
  // gives orders on their way, and unpaid ones unless `payStatus` rules them out.
  return page(
    ownOrders(member(call), isSale)
      .map(saleOf)
      .filter(order => kindOf(order) === kind)
      .filter(({ createTime }) => beginTime <= createTime && createTime <= endTime)
      .filter(order => !payStatus || payStatusOf(order) === Number(payStatus))
      .filter(order => !stage || (stageOf(order) === DONE) === (stage === DONE))
      .map(row),
    call.data,
  )
}

on(getAppOfflineOrder, call => list(call, PICK_UP))
on(getDeliverOrder, call => list(call, DELIVERY))

/**
 * Either field will do, since `row` sends the order number under both names.
 */
const numberIn = ({ data }: Call) => data.orderNumber ?? data.id

/** The shop's own order that the member names. */
export const named = (call: Call): Sold => orderOf({ ...call, data: { orderno: numberIn(call) } }, 'goods')

/**
 * `orderOf` has to be told the kind, so the number is first looked up among the food orders for
 * points. Any other number, even an unknown one, is treated as a goods order.
 */
function namedSale(call: Call): Sold | FoodOrder {
  const orderno = numberIn(call)
  const fromStore = orders.some(order => order.orderno === orderno && isFood(order) && isForPoints(order))
  return fromStore ? orderOf({ ...call, data: { orderno } }, 'food') : named(call)
}

on(appOfflineOrderInfo, call => whole(saleOf(namedSale(call))))
on(getDeliverOrderInfo, call => whole(named(call)))

/** Gives what WeChat needs for a payment, or an empty text if the member has nothing to pay there. */
function pay(call: Call): string {
  const order = namedSale(call)
  mustBeOpen(order)
  if (order.state === 'paid') throw new Refusal('订单已支付，请勿重复支付')
  // Food orders leave here before the points check and are settled by `payAtCounter`, so the app
  // gets no WeChat data.
  if (isFood(order)) {
    payAtCounter(order)
    return ''
  }
  // This only checks the balance. The points are taken in `whenPaid.goods`, so an order that also
  // costs yuan keeps them untouched while WeChat is still open.
  if (points.balance(order.owner) < order.details.points) throw new Refusal('积分不足')
  order.payName = order.amount ? '微信' : '积分'
  if (order.amount) return JSON.stringify(wechat(order))
  // With no yuan to pay, nothing will report a payment later, so the order is settled at once.
  outcomes.paid(order)
  return ''
}
on(payOnlineOrder, pay)
on(payDistributionOrder, pay)

whenPaid.goods = order => points.pay(order.owner, order.details.points, order)

function cancel(call: Call) {
  const order = namedSale(call)
  // This comes first, so that an order whose cancelling is refused with an error does not get the
  // mark.
  cancelOrder(order)
  if (isGoods(order)) order.details.isCancelled = true
}
on(cancelOnlineTakeOrder, cancel)
on(cancelDeliverOrder, cancel)

// Receipt depends on there being a parcel, not on how far its trace has come.
on(offlineOrderReceiveOk, call => {
  const { details } = named(call)
  if (!details.parcel) throw new Refusal('商家还未发货')
  details.isDone = true
})

on(getDeliveryInfo, call => {
  const order = named(call)
  const { parcel, address = {} } = order.details
  // `expressInfo` must follow the spread: it replaces the single newest entry with the whole
  // trace, wrapped in `data`. The region loses its commas, so `A,B,C` reads `ABC`.
  return {
    ...deliverysOf(order.details),
    expressInfo: parcel?.trace.length ? JSON.stringify({ data: parcel.trace }) : undefined,
    userRegion: address.region?.replaceAll(',', ''),
    userAddress: address.address,
    userName: address.linkName,
    userPhone: address.linkPhone,
  }
})

/**
 * Takes the first match, so the sequence of `orders` decides which one counts as newest.
 */
const newest = (isWanted: (order: Sold) => boolean): Sold => {
  const found = orders.filter(isGoods).find(order => order.state === 'paid' && isWanted(order))
  if (!found) throw new Refusal('There is no such order.')
  return found
}

const showOrders = (orderType: number) => appPage('pagesShop/order/list', { orderType })

action('Points shop', 'sendPointsOrder', 'The shop sends the newest order', () => {
  const order = newest(({ details }) => !details.isPickedUp && !details.isDone && !details.parcel)
  order.details.parcel = parcelAfter(0, timeText(), '天山速运')
  return showOrders(DELIVERY)
})

action('Points shop', 'movePointsParcel', 'The newest parcel moves on', () =>
  moveOn(newest(({ details }) => !details.isDone && !!details.parcel)),
)

action('Points shop', 'handOverPointsOrder', 'The store hands over the newest order that waits there', () => {
  // Both kinds are judged in the form of a goods order, but the change below is made to the order
  // itself, food through `handOver` and goods through `isDone`.
  const waits = (order: Sold | FoodOrder) => {
    const { state, details } = saleOf(order)
    return state === 'paid' && !!details.isPickedUp && !details.isDone
  }
  const order = orders.filter(isSale).find(waits)
  if (!order) throw new Refusal('Nothing waits there.')
  if (isFood(order)) handOver(order)
  else order.details.isDone = true
  return showOrders(PICK_UP)
})
