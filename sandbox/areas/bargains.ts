/*
 * Plays the bargains in which friends help a member to get back part of the price of a paid fuel
 * order. A bargain belongs to one order and runs for 24 hours; helpers are added to it until their
 * shares reach the cut for that order, and then the sum goes to the owner's member card. If the
 * time runs out first, the app has to ask for the end with `finishRecord`, which hands out a
 * consolation gift. The state changes only through `help` and `fail`, while the passing of time is
 * worked out from `ends` whenever it matters.
 */
import dayjs from 'dayjs'
import {
  finishRecord,
  getBargainDetails,
  getBargainGives,
  getBargainOrder,
  getBargainPresents,
  getBargainRecord,
  getHelpUser,
  partakeBargain,
  saveBargainRecord,
} from '@/api/appApi'
import type { Bargain, BargainGift, Sent } from '@/types'
import { roundMoney } from '@/utils/money'
import { action, appPage, link } from '../control'
import { fuelCoupon } from '../couponKinds'
import { COUPON, give, POINTS } from '../gifts'
import { others } from '../invitations'
import { answer, atStart, type Call, on, picture, Refusal, state } from '../kit'
import { card } from '../memberCard'
import { member, type Member, memberOf } from '../members'
import { energyStations } from '../network/energyStations'
import { addOrder, type Order, orders } from '../orders'
import { inHours } from '../times'
import './pastOrders'

const ACTIVITY = 71
/** How many yuan each helper takes off, and how many bargains a member may have under way. */
const [SHARE, MOST] = [3.3, 3]
/**
 * The age in days up to which an order can be bargained for, and also how far the dates of the
 * activity reach to either side of today.
 */
const DAYS = 30

/**
 * `order` is the very object from the list of orders, since bargains are found by comparing it.
 * `state` stays 'running' after `ends` until somebody finishes the bargain.
 */
interface Running {
  id: number
  order: Order<'energy'>
  ends: string
  helpers: { who: Pick<Member, 'nickname' | 'headImg'>; money: number }[]
  state: 'running' | 'succeeded' | 'failed'
}

/** The newest first. */
const bargains = state<Running[]>(() => [])
/**
 * The first bargain gets 8401, which `FIRST` below relies on.
 */
const numbers = state(() => ({ last: 8400 }))

const ordersOf = (owner: Member) =>
  orders.filter((order): order is Order<'energy'> => {
    // `diff` drops the part of a day, so an order of 29 days and 23 hours still counts, and one of
    // exactly 30 days doesn't.
    const isRecent = dayjs().diff(order.createTime, 'day') < DAYS
    // Charging is sold as 'energy' too, with '电' as its oil, and has no bargains.
    const isFuel = order.kind === 'energy' && (order as Order<'energy'>).details.oil !== '电'
    return isFuel && order.owner === owner && order.state === 'paid' && isRecent
  })

/**
 * Two shares below 200 yuan, three from 200 on. The product isn't rounded: 3 * 3.3 gives
 * 9.899999999999999, so it has to be rounded before it is shown or compared.
 */
const cutOf = ({ amount }: Order) => (amount < 200 ? 2 * SHARE : 3 * SHARE)
const moneyOf = ({ helpers }: Running) => roundMoney(helpers.reduce((sum, { money }) => sum + money, 0))
/**
 * The very moment of `ends` already counts as over.
 */
const isOver = ({ ends }: Running) => !dayjs().isBefore(ends)

const numbersOf = { running: 0, succeeded: 1, failed: 2 }

/**
 * Describes an order with or without a bargain. Without one, the status is -1, and there is
 * neither a sum so far nor an end.
 */
const describe = (order: Order<'energy'>, bargain?: Running): Sent<Bargain> => {
  const { station, oil, gun } = order.details
  return {
    pics: station.record.pics,
    station: station.record.name,
    oil,
    guns: gun,
    orderno: order.orderno,
    paymoney: order.amount.toFixed(2),
    cut: roundMoney(cutOf(order)),
    money: bargain ? moneyOf(bargain) : undefined,
    status: bargain ? numbersOf[bargain.state] : -1,
    endtime: bargain?.ends,
    headimg: order.owner.headImg,
    user: order.owner.nickname,
  }
}

on(getBargainDetails, () => ({
  id: ACTIVITY,
  starttime: dayjs().subtract(DAYS, 'day').format('YYYY-MM-DD'),
  endtime: dayjs().add(DAYS, 'day').format('YYYY-MM-DD'),
  partake_c: 1,
  profile: { invite_top: '58', help_top: 58 },
}))

/**
 * Finds a bargain in any state, so an order whose bargain has failed can't start another.
 */
const bargainFor = (order: Order) => bargains.find(bargain => bargain.order === order)
/**
 * Goes by the stored state, so a bargain whose time is up still takes one of the places until it
 * is finished.
 */
const runningOf = (owner: Member) =>
  bargains.filter(({ order, state }) => order.owner === owner && state === 'running').length

on(getBargainPresents, call => {
  const owner = member(call)
  return answer({
    ispartake: runningOf(owner) < MOST ? 1 : 0,
    data: ordersOf(owner).map(order => {
      const bargain = bargainFor(order)
      return {
        ...describe(order, bargain),
        id: order.orderno,
        recordid: bargain?.id,
        iscut: bargain ? 1 : 0,
        isopen: 1,
        isgive: 1,
      }
    }),
  })
})

/**
 * Only what the app shows. `fail` gives the coupon and the points by its own numbers, so both
 * places have to change together.
 */
const consolation: Sent<BargainGift>[] = [
  { type: 1, number: 1, name: '加油满200减10' },
  { type: 3, number: '20', name: '安慰积分' },
]

on(getBargainGives, () => consolation)

function bargainOf(id: unknown): Running {
  const found = bargains.find(bargain => bargain.id === Number(id))
  if (!found) throw new Refusal('砍价不存在或已取消')
  return found
}

function fail(bargain: Running) {
  // The app may ask for the end more than once. This keeps the gifts from being given twice, and a
  // bargain that succeeded from failing.
  if (bargain.state !== 'running') return
  bargain.state = 'failed'
  const { owner } = bargain.order
  give(owner, { type: COUPON, coupon: fuelCoupon(200, 10) }, '砍价礼包')
  give(owner, { type: POINTS, number: 20 }, '砍价礼包')
}

on(finishRecord, call => {
  const bargain = bargainOf(call.data.recordid)
  if (!isOver(bargain)) throw new Refusal('砍价尚未结束')
  fail(bargain)
})

/**
 * Looks only among the orders that `ordersOf` allows, so electricity, unpaid orders, old ones and
 * those of others are refused alike.
 */
function orderFor(call: Call) {
  const order = ordersOf(member(call)).find(({ orderno }) => orderno === call.data.orderid)
  if (!order) throw new Refusal('订单不存在或不在活动时间内')
  return order
}

on(getBargainOrder, call => {
  const order = orderFor(call)
  return describe(order, bargainFor(order))
})

const shareOf = ({ id, order }: Running, { origin }: Call) => ({
  stitles: `${order.owner.nickname}喊你帮忙砍一刀`,
  scontents: '点一下，加油就省钱',
  slinks: origin + appPage('pagesActivities/cutPrice/help', { recordid: id }),
  spics: picture('banner', '加油'),
})

function begin(order: Order<'energy'>): Running {
  const bargain: Running = { id: ++numbers.last, order, ends: inHours(24), helpers: [], state: 'running' }
  // Added at the front, because the action that helps the newest bargain takes the first match.
  bargains.unshift(bargain)
  return bargain
}

on(saveBargainRecord, call => {
  const order = orderFor(call)
  const known = bargainFor(order)
  // The limit counts only for a new bargain. Asking again for an order that has one returns it,
  // with the data for sharing, even when three are under way.
  if (!known && runningOf(order.owner) >= MOST) throw new Refusal('砍价次数已达上限')
  const bargain = known ?? begin(order)
  return answer({ data: describe(order, bargain), share: shareOf(bargain, call) })
})

const [MAY_HELP, SUCCEEDED, FAILED, OVER, HAS_HELPED] = [1, 2, 3, 4, 5]

/**
 * The outcome comes before the clock, so a bargain that succeeded still says so after its end.
 * Whether somebody has helped matters only while it is open.
 */
function standing(bargain: Running, who: Member) {
  if (bargain.state === 'succeeded') return SUCCEEDED
  if (bargain.state === 'failed') return FAILED
  if (isOver(bargain)) return OVER
  return bargain.helpers.some(helper => helper.who === who) ? HAS_HELPED : MAY_HELP
}

on(getBargainRecord, call => {
  const who = member(call)
  const bargain = bargainOf(call.data.recordid)
  return answer({
    data: describe(bargain.order, bargain),
    share: shareOf(bargain, call),
    profile: { invite_top: '58', help_top: 58 },
    ispartake: standing(bargain, who),
    isuser: bargain.order.owner === who,
  })
})

on(getHelpUser, call => {
  const { helpers } = bargainOf(call.data.recordid)
  return answer({
    count: helpers.length,
    data: helpers.map(({ who, money }) => ({ url: who.headImg, user: who.nickname, money })),
  })
})

/**
 * Lets somebody help, and returns how many yuan that takes off. Once the bargain is complete, the whole sum goes to the
 * member card of the order's owner.
 */
function help(bargain: Running, who: Running['helpers'][number]['who']): number {
  const { order, helpers } = bargain
  // The last helper adds no more than is missing. For an order of 268.5 yuan, three helpers give
  // 3.3 each and reach 9.9.
  const money = roundMoney(Math.min(SHARE, cutOf(order) - moneyOf(bargain)))
  helpers.unshift({ who, money })
  // Both sides are rounded, or the tiny errors of adding 3.3 several times could decide whether
  // the bargain is complete.
  if (moneyOf(bargain) >= roundMoney(cutOf(order))) {
    bargain.state = 'succeeded'
    card.change(order.owner, moneyOf(bargain), 'returned', '砍价返现', { orderno: order.orderno })
  }
  return money
}

on(partakeBargain, call => {
  const who = member(call)
  const bargain = bargainOf(call.data.recordid)
  if (standing(bargain, who) !== MAY_HELP) throw new Refusal('砍价已结束或参与次数已达上限')
  // May set the state to 'succeeded', so the state has to be read after this call to know whether
  // this help was the last one.
  const data = help(bargain, who)
  const isuser = bargain.order.owner === who
  // A friend whose help completes the bargain gets points for it.
  if (isuser || bargain.state === 'running') return answer({ data, isuser })
  give(who, { type: POINTS, number: 10 }, '助力砍价奖励')
  return answer({ data, isuser, gives: [{ type: 3, number: 10, name: '助力积分' }] })
})

action('Teams and bargains', 'helpBargain', 'A friend helps the newest bargain', () => {
  // The action calls `help` directly, without `standing`, so it leaves out bargains that are over
  // and friends who have already helped by itself.
  const bargain = bargains.find(bargain => bargain.state === 'running' && !isOver(bargain))
  const friend = others.find(person => !bargain?.helpers.some(({ who }) => who === person))
  if (!bargain || !friend) throw new Refusal('There is no bargain to help.')
  help(bargain, friend)
})
action('Teams and bargains', 'endBargains', 'Bargains run out of time', () => {
  // Moves the ends 36 seconds into the past and leaves the states alone, so the app still goes
  // through `finishRecord`.
  for (const bargain of bargains) bargain.ends = inHours(-0.01)
})

/**
 * Has to be one more than the `last` that `numbers` starts with, since the bargain made at the
 * start takes that number.
 */
const FIRST = 8401
link('Teams and bargains', 'Help a bargain', appPage('pagesActivities/cutPrice/help', { recordid: FIRST }))

atStart(() => {
  const station = energyStations[3]!
  const order = addOrder({
    kind: 'energy',
    owner: memberOf('13800000002')!,
    title: station.record.name!,
    amount: 268.5,
    state: 'paid',
    createTime: inHours(-30),
    payTime: inHours(-30),
    payName: '微信',
    details: { station, oil: '0#', quantity: 36.8, price: 7.3, gun: 2, discount: 0, gift: 0 },
  })
  const bargain = begin(order)
  // The cut is 9.9 yuan for 268.5, so after this help two more complete the bargain.
  help(bargain, others[2]!)
})
