import dayjs from 'dayjs'
import {
  appOfflineOrderInfo,
  cancelDeliverOrder,
  cancelOnlineTakeOrder,
  cancelRefundOrder,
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
import { atStart, type Call, on, page, picture, Refusal } from '../kit'
import { member, memberOf } from '../members'
import { areas } from '../network/serviceAreas'
import {
  addOrder,
  cancelOrder,
  lookAfter,
  mustBeOpen,
  type Order,
  orderOf,
  orders,
  outcomes,
  wechat,
  whenPaid,
} from '../orders'
import { points } from '../points'
import { moveOn, parcelAfter, type PointsSale, sale } from '../pointsSales'
import { mallAddressesOf } from './addresses'

type Sold = Order<'goods'>

const [PICK_UP, DELIVERY] = [1, 2]
const kindOf = ({ details }: Sold) => (details.isPickedUp ? PICK_UP : DELIVERY)
const isGoods = (order: Order): order is Sold => order.kind === 'goods'

const collectedAt = areas.find(({ complete }) => complete)!

const [PAID, UNPAID, REFUNDED, CANCELLED, CLOSED] = [1, 2, 3, 4, 5]
const [DONE, WAITING, ON_ITS_WAY] = [1, 2, 3]

function payStatusOf({ state, details }: Sold): number {
  if (state === 'closed') return details.isCancelled ? CANCELLED : CLOSED
  return { unpaid: UNPAID, paying: UNPAID, paid: PAID, refunded: REFUNDED }[state]
}

function stageOf({ state, details }: Sold): number | null {
  if (state !== 'paid') return null
  if (details.isDone) return DONE
  return details.parcel ? ON_ITS_WAY : WAITING
}

function addressOf({ owner }: Sold) {
  const [address] = mallAddressesOf(owner)
  return {
    linkName: address?.memberName ?? owner.nickname!,
    linkPhone: address?.dealMobile ?? owner.phone,
    region: '新疆维吾尔自治区,乌鲁木齐市,天山区',
    address: address?.detailAddress ?? '',
  }
}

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
function row(order: Sold): Sent<PointsOrder> {
  const { orderno, title, amount, createTime, details } = order
  const { address } = { address: `${collectedAt.record.serviceAreaName}（${collectedAt.record.rowDirection}）` }
  const place = details.isPickedUp && { address, lat: collectedAt.record.latitude, lng: collectedAt.record.longitude }
  return {
    id: orderno,
    orderNumber: orderno,
    tableTime: createTime.slice(0, 7).replace('-', ''),
    shopId: 1001,
    shopName: title,
    ...place,
    type: 1,
    payment: amount ? 2 : 6,
    payStatus: payStatusOf(order),
    ...(details.isPickedUp ? { pickStatus: stageOf(order) } : { deliveryStatus: stageOf(order) }),
    refundStatus: details.refund ?? null,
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

const whole = (order: Sold): Sent<PointsOrder> => ({
  ...row(order),
  details: order.details.lines,
  comType: order.details.points ? 1 : 2,
  freight: order.details.freight,
  couponAmount: 0,
  payTime: order.payTime,
  ...(order.details.isPickedUp
    ? { deliveryCode: Number(order.orderno.slice(-12)), storeIcon: picture('goods', 'U型枕') }
    : { shopUserAddress: addressOf(order) }),
})

function list(call: Call, kind: number) {
  const { payStatus, pickStatus, deliveryStatus, beginTime, endTime } = call.data
  const stage = Number(pickStatus || deliveryStatus)
  const owner = member(call)
  const found = orders.filter(isGoods).filter(order => order.owner === owner && kindOf(order) === kind)
  found.forEach(lookAfter)
  return page(
    found
      .filter(({ createTime }) => beginTime <= createTime && createTime <= endTime)
      .filter(order => !payStatus || payStatusOf(order) === Number(payStatus))
      .filter(order => !stage || (stageOf(order) === DONE) === (stage === DONE))
      .map(row),
    call.data,
  )
}

on(getAppOfflineOrder, call => list(call, PICK_UP))
on(getDeliverOrder, call => list(call, DELIVERY))

const named = (call: Call): Sold =>
  orderOf({ ...call, data: { orderno: call.data.orderNumber ?? call.data.id } }, 'goods')

on(appOfflineOrderInfo, call => whole(named(call)))
on(getDeliverOrderInfo, call => whole(named(call)))

/** Gives what WeChat needs, where there are yuan to pay. */
function pay(call: Call): string {
  const order = named(call)
  mustBeOpen(order)
  if (order.state === 'paid') throw new Refusal('订单已支付，请勿重复支付')
  if (points.balance(order.owner) < order.details.points) throw new Refusal('积分不足')
  order.payName = order.amount ? '微信' : '积分'
  if (order.amount) return JSON.stringify(wechat(order))
  outcomes.paid(order)
  return ''
}
on(payOnlineOrder, pay)
on(payDistributionOrder, pay)

whenPaid.goods = order => points.pay(order.owner, order.details.points, order)

function cancel(call: Call) {
  const order = named(call)
  cancelOrder(order)
  order.details.isCancelled = true
}
on(cancelOnlineTakeOrder, cancel)
on(cancelDeliverOrder, cancel)

on(offlineOrderReceiveOk, call => {
  const { details } = named(call)
  if (!details.parcel) throw new Refusal('商家还未发货')
  details.isDone = true
})

on(cancelRefundOrder, call => {
  const { details } = named(call)
  if (details.refund !== 0) throw new Refusal('退款申请已处理，请刷新后再试')
  delete details.refund
})

on(getDeliveryInfo, call => {
  const order = named(call)
  const { linkName, linkPhone, region, address } = addressOf(order)
  const { parcel } = order.details
  return {
    ...deliverysOf(order.details),
    expressInfo: parcel?.trace.length ? JSON.stringify({ data: parcel.trace }) : undefined,
    userRegion: region.replaceAll(',', ''),
    userAddress: address,
    userName: linkName,
    userPhone: linkPhone,
  }
})

const SHOP = '途憩积分好物'
const longShop = '途憩优选新疆特产超市（高速服务区直营店）·三坪服务区南区'
const longName = '多功能应急启动电源充电宝（柴油汽油车通用，带强光手电与安全锤）'

/** What the first member has ordered lately. */
function addLatest() {
  const add = (hoursAgo: number, sold: ReturnType<typeof sale>, more: Partial<Sold> = {}) => {
    const createTime = dayjs().subtract(hoursAgo, 'hour').format('YYYY-MM-DD HH:mm:ss')
    const payment = more.state ? {} : { state: 'paid' as const, payName: '微信', payTime: createTime }
    addOrder({ kind: 'goods', owner: memberOf('13800000001')!, title: SHOP, createTime, ...payment, ...sold, ...more })
  }
  const sentTo = (steps: number, hoursAgo: number, company?: string) =>
    parcelAfter(steps, dayjs().subtract(hoursAgo, 'hour').format('YYYY-MM-DD HH:mm:ss'), company)
  const beef = { name: '手撕牛肉干', yuan: 39.9 }
  const dates = { name: '和田灰枣', yuan: 28, number: 2 }
  const jumpStarter = { name: longName, yuan: 299 }

  add(0.15, sale([{ name: '薰衣草蜂蜜', points: 1800, yuan: 9.8 }], { freight: 10 }), { state: 'unpaid' })
  add(0.2, sale([{ name: '天山冰箱贴', points: 300, number: 2 }]), { state: 'unpaid' })
  add(28, sale([jumpStarter, dates, beef, { name: '原味奶酪条', yuan: 22 }]), { title: longShop })
  add(52, sale([jumpStarter], { parcel: sentTo(0, 30, '天山速运') }))
  add(75, sale([beef, dates], { parcel: sentTo(5, 40, '昆仑快递') }))
  add(99, sale([beef], { parcel: sentTo(4, 60, '丝路国际供应链物流（乌鲁木齐）有限责任公司') }))
  add(124, sale([dates], { refund: 0 }))
  add(150, sale([jumpStarter], { refund: 2, addressChange: 2 }))
  add(176, sale([beef], { addressChange: 0 }))
  add(201, sale([dates], { refund: 1 }), { state: 'refunded' })
  add(226, sale([beef]), { state: 'closed' })

  add(0.25, sale([{ name: '丝路明信片', points: 150 }], { isPickedUp: true }), { state: 'unpaid' })
  add(5, sale([dates], { isPickedUp: true }), { title: longShop })
  add(130, sale([beef, dates, jumpStarter], { isPickedUp: true, isDone: true }))
  add(160, sale([beef], { isPickedUp: true, isCancelled: true }), { state: 'closed' })
}
atStart(addLatest)

const newest = (isWanted: (order: Sold) => boolean): Sold => {
  const found = orders.filter(isGoods).find(order => order.state === 'paid' && isWanted(order))
  if (!found) throw new Refusal('There is no such order.')
  return found
}

const showOrders = (orderType: number) => appPage('pagesShop/order/list', { orderType })

action('Points shop', 'sendPointsOrder', 'The shop sends the newest order', () => {
  const order = newest(({ details }) => !details.isPickedUp && !details.isDone && !details.parcel)
  order.details.parcel = parcelAfter(0, dayjs().format('YYYY-MM-DD HH:mm:ss'), '天山速运')
  return showOrders(DELIVERY)
})

action('Points shop', 'movePointsParcel', 'The newest parcel moves on', () =>
  moveOn(newest(({ details }) => !details.isDone && !!details.parcel)),
)

action('Points shop', 'handOverPointsOrder', 'The store hands over the newest order that waits there', () => {
  newest(({ details }) => !!details.isPickedUp && !details.isDone).details.isDone = true
  return showOrders(PICK_UP)
})
