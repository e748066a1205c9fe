/*
 * Runs the exchange of points for gifts and answers the questions about a member's points. Gifts
 * and exchanges are shared state: an exchange takes points and stock and leaves a record, and
 * undoing it reverses these and marks the record instead of deleting it. How often a member may
 * still take a gift is not stored but counted from those records. The records of earlier days are
 * rebuilt at the start from the histories of points, by the names of the gifts. Balances and
 * histories themselves are kept by `points`, and the last handlers filter and sum them.
 */
import dayjs from 'dayjs'
import {
  findGetGiftByPage,
  getGiftByPage,
  getGiftDetail,
  getMemberIntegralRecordPage,
  getUserIntegral,
  getUserIntegralRecord,
  userGetGiftGoupon,
  userUndoGiftGoupon,
} from '@/api/appApi'
import type { PointsGift, Sent } from '@/types'
import { fuelCoupon, GOODS as GOODS_COUPON, type HeldCoupon, OFF, RATE, rule } from '../couponKinds'
import { addCoupon, couponsOf, couponStatus, removeCoupon, USABLE } from '../coupons'
import { give, GOODS } from '../gifts'
import { answer, atStart, type Call, contentPage, on, page, picture, Refusal, state } from '../kit'
import { member, type Member, memberWithId } from '../members'
import { points } from '../points'
import { timeText } from '../times'
import './pastChanges'

type Gift = Sent<PointsGift> & { id: number; name: string; integral: number; overplus: number; getnum: number }

/**
 * The values of a gift's `timeLimit`, the period in which `getnum` exchanges are allowed.
 */
const [WEEK, MONTH, QUARTER] = [1, 2, 3]

/**
 * An entry with a fourth element is a coupon, one without it a thing to collect. The position
 * gives the gift its id, so a new entry in the middle shifts the ids of those after it.
 */
const offers: [name: string, integral: number, more?: Partial<Gift>, coupon?: Partial<HeldCoupon>][] = [
  ['加油满200减10元券', 300, {}, fuelCoupon(200, 10)],
  ['途憩保温杯 500ml', 1800, { timeLimit: QUARTER, getnum: 1 }],
  ['驿站咖啡5折券', 200, { timeLimit: WEEK }, { pattern: GOODS_COUPON, rules: [rule(RATE, 20, 5)] }],
  ['车载手机支架', 1200],
  ['折叠露营椅', 5200, { timeLimit: QUARTER, getnum: 1 }],
  ['便利店满50减5元券', 120, {}, { pattern: GOODS_COUPON, rules: [rule(OFF, 50, 5)] }],
  ['阿克苏核桃 1kg', 980, { overplus: 0 }],
  ['U型护颈枕', 1500, { timeLimit: undefined }],
  ['玻璃水 2L 两瓶装', 450],
  ['车载冰箱 8L', 18800, { overplus: 3, timeLimit: QUARTER, getnum: 1 }],
  ['多功能应急启动电源（带手电筒，适用于小型客车与轻型货车）', 10000, { overplus: 8 }],
  ['伊犁蜂蜜 500g', 1001],
  ['纯棉毛巾 三条装', 600],
  ['行车记录仪', 9800, { overplus: 5 }],
]

/**
 * `more` is spread last and beats the defaults, even with `undefined`: the neck pillow loses its
 * `timeLimit`, and `limitStart` then treats it like a monthly one. The default stock rises with
 * the index, so the fourth gift has 60 + 3 * 7 = 81.
 */
const gifts = state<Gift[]>(() =>
  offers.map(([name, integral, more, coupon], index) => ({
    id: 600 + index,
    name,
    pics: picture('goods', name),
    integral,
    overplus: 60 + index * 7,
    timeLimit: MONTH,
    getnum: 2,
    detail: coupon
      ? '<p>兑换后立即放入我的卡券，<b>30 天</b>内有效。</p><p>未使用的优惠券可在兑换后三天内撤销，积分原路退回。</p>'
      : `<p>${name}，凭会员码到任一服务区服务台领取。</p><img src="${picture('goods', name)}">`,
    ...more,
  })),
)

interface Exchange {
  id: number
  owner: Member
  /**
   * The same object as in `gifts`, not a copy. `residue` compares by identity, and undoing an
   * exchange puts the stock back through it.
   */
  gift: Gift
  time: string
  /**
   * Missing for things to collect and for the exchanges rebuilt at the start, so neither can be
   * undone.
   */
  coupon?: HeldCoupon
  isUndone?: boolean
}

/**
 * New exchanges go to the front. Nothing is ever taken out, so an id made from the length, such as
 * 9100 for the first, isn't given twice.
 */
const exchanges = state<Exchange[]>(() => [])

/**
 * Turns the id back into the position in `offers`: 602 is the third entry, with a coupon, and 601
 * the second, without one.
 */
const couponFor = ({ id }: Gift) => offers[id - 600]![3]

/** Lists the exchanges of earlier days, which the members' histories of points name. */
atStart(() => {
  for (const owner of [memberWithId(1)!, memberWithId(2)!])
    for (const { name, time } of points.history(owner)) {
      // Relies on the wording that the exchange handler gives to `points.change`. The whole name
      // must match, so an entry about an undone exchange, which starts with 撤销, is passed over.
      // These exchanges count towards the limits but don't lower the stock.
      const gift = gifts.find(gift => name === `兑换${gift.name}`)
      if (gift) exchanges.push({ id: 9100 + exchanges.length, owner, gift, time })
    }
})

/** When the period of a gift's limit has begun. */
function limitStart({ timeLimit }: Gift) {
  if (timeLimit === WEEK) return dayjs().startOf('week')
  const month = dayjs().startOf('month')
  // Months count from 0, so August is 7, and 7 % 3 = 1 month back leads to the first of July.
  return timeLimit === QUARTER ? month.subtract(month.month() % 3, 'month') : month
}

/**
 * What the member may still take in the current period. An undone exchange no longer counts, and
 * one at the very start of the period does. The result can drop below 0 if the history holds more
 * exchanges than `getnum`.
 */
const residue = (owner: Member, gift: Gift) =>
  gift.getnum -
  exchanges.filter(
    exchange =>
      exchange.owner === owner &&
      exchange.gift === gift &&
      !exchange.isUndone &&
      !dayjs(exchange.time).isBefore(limitStart(gift)),
  ).length

function giftOf({ data }: Call) {
  // A missing or odd id becomes `NaN`, equals no id and ends in the refusal.
  const found = gifts.find(({ id }) => id === Number(data.id))
  if (!found) throw new Refusal('商品不存在或已下架')
  return found
}

/**
 * Takes the owner first so that the inner function fits `map`. It returns a copy, which keeps one
 * member's `userResidue` out of the shared gift.
 */
const sent = (owner: Member) => (gift: Gift) => ({ ...gift, userResidue: residue(owner, gift) })

on(getGiftByPage, call => {
  const { sort, startIntegral = 0, endIntegral = Infinity } = call.data
  // Both bounds are inclusive. `filter` makes a new array, so the sorting below leaves the order
  // of `gifts` alone. Without a known `sort` that order is kept.
  const found = gifts.filter(({ integral }) => integral >= Number(startIntegral) && integral <= Number(endIntegral))
  const direction = { ASC: 1, DESC: -1 }[String(sort)]
  if (direction) found.sort((one, other) => (one.integral - other.integral) * direction)
  return contentPage(found.map(sent(member(call))), call.data)
})

on(getGiftDetail, call => sent(member(call))(giftOf(call)))

on(userGetGiftGoupon, call => {
  const [owner, gift] = [member(call), giftOf(call)]
  if (!gift.overplus) throw new Refusal('库存不足')
  if (residue(owner, gift) < 1) throw new Refusal('您的兑换次数已用完')
  const fields = couponFor(gift)
  // Stock and limit have been checked before anything changes. The points go first: if this call
  // throws, the stock is untouched and nothing has been handed out.
  points.change(owner, -gift.integral, 'spent', `兑换${gift.name}`)
  gift.overplus--
  // Things to collect are given here, while a coupon is added within the record below, which keeps
  // it for undoing.
  if (!fields) give(owner, { type: GOODS, name: gift.name }, '积分兑换')
  exchanges.unshift({
    id: 9100 + exchanges.length,
    owner,
    gift,
    time: timeText(),
    coupon: fields && addCoupon(owner, { ...fields, name: gift.name }),
  })
  return null
})

/**
 * The coupon must still be the member's own and usable. It is looked up as an object, so a coupon
 * that has left the member's list fails here.
 */
const canUndo = ({ owner, coupon, isUndone }: Exchange) =>
  !!coupon && !isUndone && couponsOf(owner).includes(coupon) && couponStatus(coupon) === USABLE

on(findGetGiftByPage, call => {
  const owner = member(call)
  if (Number(call.data.cardid) !== owner.ucardid) throw new Refusal('会员卡不存在')
  // `disable` is the reverse of `canUndo`: 0 lets the member undo the exchange.
  return contentPage(
    exchanges
      .filter(exchange => exchange.owner === owner)
      .map(exchange => ({
        id: exchange.id,
        gifttype: couponFor(exchange.gift) ? 1 : 0,
        giftname: exchange.gift.name,
        pics: exchange.gift.pics,
        integral: exchange.gift.integral,
        createtime: exchange.time,
        disable: canUndo(exchange) ? 0 : 1,
      })),
    call.data,
  )
})

on(userUndoGiftGoupon, call => {
  const owner = member(call)
  // The owner is part of the search, so another member's record is answered like one that doesn't
  // exist.
  const exchange = exchanges.find(({ id, owner: whose }) => id === Number(call.data.recordid) && whose === owner)
  if (!exchange) throw new Refusal('兑换记录不存在')
  if (exchange.isUndone) throw new Refusal('该兑换已撤销')
  // `canUndo` also refuses undone exchanges, so the check above must come first to give them their
  // own message. Past this line `coupon` is certain to be there.
  if (!canUndo(exchange)) throw new Refusal('优惠券已使用或已转赠，不能撤销')
  removeCoupon(exchange.coupon!)
  exchange.isUndone = true
  exchange.gift.overplus++
  points.change(owner, exchange.gift.integral, 'refunded', `撤销兑换${exchange.gift.name}`)
  return answer({ msg: '撤销成功，积分已退回' })
})

/**
 * The `type` of refunds in a history. With +100 earned, -300 spent, -20 taken back and +300 given
 * back, the filter below keeps +100 and -20, which makes 80.
 */
const REFUNDED = 8

on(getUserIntegral, call => {
  const owner = member(call)
  const balance = points.balance(owner)
  // All points that the member has ever earned. A refund that takes points back lowers this sum. One that gives spent
  // points back doesn't raise it, since they are in it already.
  const gathered = points.history(owner).filter(({ amount, type }) => amount > 0 !== (type === REFUNDED))
  // No more points can expire than the member has: a balance of 200 gives 200, one of 1000 gives
  // 380. With a balance of 0 there is no date either.
  return {
    countIntegral: balance,
    grandIntegral: gathered.reduce((sum, { amount }) => sum + amount, 0),
    deadlineIntegral: Math.min(balance, 380),
    deadlineTime: balance ? dayjs().endOf('year').format('YYYY-MM-DD') : null,
  }
})

/**
 * Day.js stays within the shorter month: one month before 31 March is the end of February, so the
 * span of the last month is right on such days too.
 */
const month = (ago: number) => dayjs().subtract(ago, 'month')

/** By `timeType`: 0 or nothing is this month, 1 the last one, and 2 to 4 are the last three, six and twelve months. */
const spans = [
  () => [month(0).startOf('month'), dayjs()],
  () => [month(1).startOf('month'), month(1).endOf('month')],
  ...[3, 6, 12].map(months => () => [month(months), dayjs()]),
]

/** `kind` is 1 for points that came, 2 for points that went, and 0 or nothing for both. */
const isOfKind = (kind: unknown, number: number) => !Number(kind) || (Number(kind) === 1 ? number > 0 : number < 0)

on(getUserIntegralRecord, call => {
  const { type, timeType } = call.data
  // The spans are functions, so "now" is the time of the call. There are entries for 0 to 4, and
  // nothing catches a higher number. Both ends of a span belong to it.
  const [from, to] = spans[Number(timeType) || 0]!()
  return contentPage(
    points
      .history(member(call))
      .filter(({ amount }) => isOfKind(type, amount))
      .filter(({ time }) => !dayjs(time).isBefore(from) && !dayjs(time).isAfter(to))
      .map(({ name, amount, time, after }) => ({ name, number: amount, time, numberafter: after })),
    call.data,
  )
})

// The same history without a span of time. The kind comes as `model` here, not as `type`.
on(getMemberIntegralRecordPage, call =>
  page(
    points
      .history(member(call))
      .filter(({ amount }) => isOfKind(call.data.model, amount))
      .map(({ type, name, amount, time }) => ({ type, remark: name, createTime: time, number: amount })),
    call.data,
  ),
)
