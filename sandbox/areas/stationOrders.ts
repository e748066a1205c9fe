/*
 * Serves the members' orders for fuel and recharges, those that they made for their company, and
 * the reviews of them. Lists filter the orders with `within` and `stopsOf`, while requests about a
 * single order find it with `stopOf`; `recordOf` gives the lists of own orders and the detail page
 * the same shape. Reviews are kept by order number and are also collected for each station. Paying
 * for fuel gives the rewards at once, but a countdown in `waits` holds them back from the page
 * that follows the payment.
 */
import dayjs from 'dayjs'
import {
  addOrderComments,
  bottomLayerPay,
  cancleNoPayOrder,
  getCompanyOrders,
  getHistoryOrder,
  getOrderDetail,
  getPayAfterOrderDetails,
  getPaymentPublicize,
  getUserOrders,
} from '@/api/appApi'
import type { Sent, StationComment, StationOrder, StationReview } from '@/types'
import { roundMoney } from '@/utils/money'
import { companyOrders, ON_ACCOUNT } from '../companyOrders'
import { action, appPage } from '../control'
import { fuelCoupon } from '../couponKinds'
import { COUPON, DRAWS, give, POINTS, type Present } from '../gifts'
import { invoiceOf } from '../invoices'
import { answer, atStart, type Call, on, page, picture, Refusal, state } from '../kit'
import { changesOf, fuelAccount } from '../memberCard'
import { member, memberOf } from '../members'
import { energyStations, type Station } from '../network/energyStations'
import {
  addOrder,
  cancelOrder,
  type Order,
  orderOf,
  orders,
  outcomes,
  ownOrders,
  payFrom,
  payRequest,
  whenPaid,
} from '../orders'
import { hoursAgo, timeText, today } from '../times'
import './pastOrders'

type Stop = Order<'energy'> | Order<'recharge'>

const DAYS = 180
/**
 * `diff` counts whole days and drops the remainder, so an order becomes history after 181 full
 * days.
 */
const isHistory = ({ createTime }: Stop) => dayjs().diff(createTime, 'day') > DAYS

const paystatuses = { unpaid: 0, paying: -2, paid: 1, refunded: 2, closed: 3 }
/** The state of the orders that a list asks for, by its `status`. */
const asked: Record<string, Stop['state']> = { 1: 'unpaid', 2: 'paid', 5: 'refunded' }

const reviews = state<Record<string, Sent<StationReview>>>(() => ({}))

/** The number plates of the member's cars and of the lorry that they drive, by what these take. */
const plates: Record<string, string> = { '95#': '新A·6T829', 电: '新A·D12345', '0#': '新A·K3072' }

const isCompanys = (order: Stop) => companyOrders.some(other => other === order)

const isStop = (order: Order): order is Stop => order.kind === 'energy' || order.kind === 'recharge'

/** The member's own orders from the time that the request names. */
function within<Of extends Stop>(call: Call, all: Of[]): Of[] {
  // The times are compared as text, so slashes are first turned into the dashes that `createTime`
  // has. Without a start there is no limit at all; with a start but no end, the end is an empty
  // text and no order passes.
  const [start, end] = [call.data.startTime, call.data.endTime].map(time => String(time ?? '').replaceAll('/', '-'))
  const owner = member(call)
  return all.filter(
    order => order.owner === owner && (!start || (start <= order.createTime && order.createTime <= end!)),
  )
}

/**
 * A status that `asked` doesn't know matches no order, so the list is empty; without a status,
 * orders in every state pass.
 */
const stopsOf = (call: Call) =>
  within(call, ownOrders(member(call), isStop)).filter(
    ({ state }) => !call.data.status || state === asked[call.data.status],
  )

function recordOf(order: Stop): Sent<StationOrder> {
  const { orderno, amount, createTime, payTime, payName } = order
  const common = {
    id: orderno,
    orderno,
    paystatus: paystatuses[order.state],
    state: 0,
    createtime: createTime,
    paytime: payTime,
    payname: payName,
    sourcetype: 0,
    refundstatus: order.state === 'refunded' ? 2 : 0,
    // Members can't ask for the invoice of a company's order: the company gets it.
    isInvoice: invoiceOf(order) || isCompanys(order) ? 1 : 0,
    isComment: reviews[orderno] ? 1 : 0,
    paymoney: amount.toFixed(2),
  }
  if (order.kind === 'recharge') return { ...common, orderType: 1, countprice: amount, discount: 0 }
  const { station, oil, quantity, price, gun, discount } = order.details
  // `countprice` is the price before the discount: 312.4 paid and 7.2 off make 319.6. It goes out
  // as a number, but `paymoney` as text with two decimals, "312.40".
  return {
    ...common,
    orderType: 0,
    countprice: roundMoney(amount + discount),
    discount,
    stationName: station.record.name,
    stationpic: station.record.pics,
    // Some pumps don't read the plate.
    plateNumber: gun < 10 ? plates[oil] : undefined,
    oil,
    oligasname: oil,
    number: quantity,
    guns: gun,
    gunnum: gun,
    price,
    discountDetails: discount ? [{ name: '会员日立减', discount }] : [],
  }
}

on(getUserOrders, call => {
  // Without an orderType both kinds are listed; with any value, just the orders for fuel.
  const isAll = call.data.orderType === undefined
  const found = stopsOf(call).filter(order => isAll || order.kind === 'energy')
  return page(found.map(recordOf), call.data)
})

on(getHistoryOrder, call => page(stopsOf(call).filter(isHistory).map(recordOf), call.data))

const PAID = 2
const TO_BE_PAID = 5

on(getCompanyOrders, call => {
  const { status } = call.data
  const found = within(call, companyOrders).map(({ orderno, payName, createTime, amount, details }) => {
    const { station, oil, quantity, gun, discount } = details
    return {
      orderno,
      paystatus: payName === ON_ACCOUNT ? TO_BE_PAID : PAID,
      saleTime: createTime,
      companyName: '新疆远途物流运输有限公司',
      stationname: station.record.name,
      stationimg: station.record.pics,
      oilName: oil,
      oilNumber: quantity,
      gun,
      disaccount: discount,
      saleMoney: amount,
    }
  })
  // The status is filtered before the paging, so that the pages are full and the total fits the
  // filter.
  return page(
    found.filter(({ paystatus }) => !status || paystatus === Number(status)),
    call.data,
  )
})

function stopOf(call: Call): Stop {
  const { orderid, orderno = orderid } = call.data
  // The empty data lifts the limits of time, so an order is found whatever its age. `within` still
  // keeps to the member's own.
  const companys = within({ ...call, data: {} }, companyOrders).find(order => order.orderno === orderno)
  if (companys) return companys
  // This test only picks the kind to ask for and doesn't look at the owner. `orderOf` then gets
  // the number alone, as an orderid has already been taken for a missing orderno.
  const isRecharge = orders.some(order => order.orderno === orderno && order.kind === 'recharge')
  const asked = { ...call, data: { orderno } }
  return isRecharge ? orderOf(asked, 'recharge') : orderOf(asked, 'energy')
}

on(bottomLayerPay, call => payRequest(stopOf(call), call.data.payName))

on(getOrderDetail, call => {
  const order = stopOf(call)
  return { ...recordOf(order), comments: reviews[order.orderno], username: order.owner.nickname }
})

on(cancleNoPayOrder, call => {
  const owner = member(call)
  // Looks through the member's orders of whatever kind, not just those for fuel and recharges.
  const order = orders.find(order => order.orderno === call.data.orderno && order.owner === owner)
  if (!order) throw new Refusal('订单不存在')
  cancelOrder(order)
  return answer({ msg: '取消成功' })
})

on(addOrderComments, call => {
  const { orderno, owner, details } = stopOf(call)
  if (reviews[orderno]) throw new Refusal('该订单已评价')
  const { hint, content, orderlable, serveice } = call.data
  // A recharge has no discount in its details and gets 0. Empty parts are dropped from the
  // content, so the full stop appears only between a label and a text that are both there.
  reviews[orderno] = {
    hint,
    img: owner.headImg,
    avgscroe: serveice,
    createtime: timeText(),
    discount: 'discount' in details ? details.discount : 0,
    content: [orderlable, content].filter(Boolean).join('。'),
  }
  return answer({ msg: '评价成功' })
})

/** What members have said of their orders at a station, the newest first. */
export const commentsOn = (station: Station): Sent<StationComment>[] =>
  [...orders, ...companyOrders]
    .flatMap(({ orderno, owner, details }) => {
      // Recharges have no station and drop out here. The station must be the very object that the
      // order holds, not a copy of it.
      const review = 'station' in details && details.station === station && reviews[orderno]
      if (!review) return []
      const { hint, img, avgscroe, createtime, discount, content } = review
      // A hint of 1 makes the review anonymous: neither name nor picture goes out.
      const author = Number(hint) === 1 ? { userName: '匿名用户' } : { userheadimage: img, userName: owner.nickname }
      return { ...author, avgscore: avgscroe, createtime, discount, content }
    })
    .toSorted((one, other) => (one.createtime! < other.createtime! ? 1 : -1))

/** What members get for buying fuel. `kind` is its number on the page that follows the payment. */
const rewards: (Present & { kind: number; number: number })[] = [
  { kind: 4, type: POINTS, number: 36 },
  { kind: 2, type: COUPON, number: 2, coupon: fuelCoupon(200, 10) },
  { kind: 1, type: DRAWS, number: 1 },
]
const UNKNOWN = 99

/** By order number, how many more answers about the order still lack its rewards. */
const waits = state<Record<string, number>>(() => ({}))

whenPaid.energy = ({ owner, orderno }) => {
  for (const reward of rewards) give(owner, reward, '加油支付奖励', orderno)
  // The first answer takes this from 2 to 1, the second from 1 to 0, and the third finds 0 and
  // shows the rewards.
  waits[orderno] = 2
}

on(getPayAfterOrderDetails, call => {
  const order = orders.find(({ orderno }) => orderno === call.data.orderno)
  if (order?.kind !== 'energy') return answer({ msg: '' })
  const { oil, quantity, gun, discount } = (order as Order<'energy'>).details
  // Read before the countdown below; otherwise the rewards would show one answer too early. An
  // order that has no entry gives undefined, not 0, and so shows no rewards. Once at 0 the count
  // stays there, and later answers repeat them.
  const isRewarded = waits[order.orderno] === 0
  if (waits[order.orderno]) waits[order.orderno]!--
  return answer({
    sale: {
      id: order.orderno,
      oilname: oil,
      guns: gun,
      number: quantity,
      countprice: roundMoney(order.amount + discount),
      paymoney: order.amount.toFixed(2),
      discount,
      paytime: order.payTime,
    },
    data: isRewarded
      ? [...rewards.map(({ kind, number }) => ({ type: kind, sum: String(number) })), { type: UNKNOWN, sum: 1 }]
      : [],
    luck: isRewarded ? { luckType: 2, luckId: 12 } : undefined,
  })
})

on(getPaymentPublicize, () => ({ background: picture('banner', 'station'), jumpurl: 'pages/welfare/index' }))

/**
 * The numbers belong together: 40.1 × 7.97 is 319.6 after rounding, and less the discount of 7.2
 * that leaves the amount of 312.4. Change one and the others have to follow.
 */
const fill = (state: Stop['state'], hours: number) =>
  addOrder({
    kind: 'energy',
    owner: memberOf('13800000001')!,
    title: energyStations[0]!.record.name!,
    amount: 312.4,
    state,
    createTime: hoursAgo(today(hours)),
    ...(state === 'paid' && { payName: '微信', payTime: timeText() }),
    details: { station: energyStations[0]!, oil: '95#', quantity: 40.1, price: 7.97, gun: 6, discount: 7.2, gift: 0 },
  })

atStart(() => {
  fill('unpaid', 0.5)
  fill('refunded', 0.7)
  fill('closed', 0.9)
})

action(
  'Stations',
  'payAtPump',
  'Pay for fuel at a pump, from the card if it holds enough; the rewards come with the third answer',
  () => {
    const order = fill('unpaid', 0)
    const { owner, amount, orderno } = order
    // A balance equal to the amount is enough for the card. With less, nothing is taken from it
    // and the order counts as paid by WeChat.
    if (fuelAccount.balance(owner) < amount) outcomes.paid(Object.assign(order, { payName: '微信' }))
    else {
      payFrom(fuelAccount, order, '会员卡')
      // This has to come right after `payFrom`, because it reads the first entry of the account's
      // changes as the one for this payment. Money taken out is negative there: a `giving` of -20
      // becomes a gift of 20.
      order.details.gift = -changesOf(fuelAccount, owner)[0]!.giving
    }
    return appPage('pagesPayment/quick/success', { orderno })
  },
)
