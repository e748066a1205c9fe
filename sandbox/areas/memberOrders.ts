/*
 * Handles the two kinds of orders a member can pay for here, paid memberships and recharges of the
 * card. Both go through the same functions for orders and differ only in the kind they ask for and
 * in a few fields of the answer. Once a recharge is paid, `whenPaid.recharge` credits the card and
 * hands out the gifts that belong to the amount. The actions at the end create unpaid orders and
 * return the page that shows them.
 */
import dayjs from 'dayjs'
import {
  cancelPaidOrderApi,
  cancelRechargeOrderApi,
  getPaidOrderInfoApi,
  getRechargeOrderInfoApi,
  getUserUsableActivityApi,
  payOrderPaidApi,
  payOrderRechargeApi,
} from '@/api/lzApi'
import { action, appPage } from '../control'
import { washCoupon } from '../couponKinds'
import { COUPON, give } from '../gifts'
import { type Call, on } from '../kit'
import { card } from '../memberCard'
import { memberOf } from '../members'
import { addNetworkCoupon, AMOUNT } from '../networkCoupons'
import { addOrder, cancelOrder, type Order, orderOf, payRequest, whenPaid } from '../orders'
import { timeText } from '../times'

/**
 * The numbers sent in place of the states of an order; every state needs an entry, or `status`
 * would be missing from the answer.
 */
const statuses = { unpaid: 0, paying: -1, paid: 1, refunded: 2, closed: 3 }

/**
 * The part of the answer that both kinds of orders share. The amount is left to the handlers,
 * since each sends it under another name.
 */
const common = ({ orderno, state, payName, createTime, payTime, updateTime }: Order) => ({
  orderno,
  status: statuses[state],
  payName,
  createTime,
  payTime,
  updateTime,
})

/**
 * Each handler names its kind, so that `orderOf` can tell membership orders from recharges.
 */
const membership = (call: Call) => orderOf(call, 'membership')
const recharge = (call: Call) => orderOf(call, 'recharge')

on(getPaidOrderInfoApi, call => {
  const order = membership(call)
  return { ...common(order), ruleId: order.details.ruleId, payMoney: order.amount }
})
on(payOrderPaidApi, call => payRequest(membership(call), call.data.payName))
on(cancelPaidOrderApi, call => cancelOrder(membership(call)))

on(getRechargeOrderInfoApi, call => {
  const order = recharge(call)
  // The amount goes out as a text here, 200 as '200.00', whereas a membership sends `payMoney` as
  // the plain amount.
  return { ...common(order), balance: order.amount.toFixed(2) }
})
on(payOrderRechargeApi, call => payRequest(recharge(call), call.data.payName))
on(cancelRechargeOrderApi, call => cancelOrder(recharge(call)))

/**
 * `num` may be a number or a text, so it has to be converted before counting. The coupons run for
 * three months.
 */
const present = (name: string, num: number | string) => ({ name, num, expireMonth: 3 })
const [MEAL, WASH] = ['10元餐饮券', '洗车券']

/** The gifts that come with a recharge of the stored-value membership, from `limitMoney` yuan on. */
export const activities = [
  { limitMoney: 100, presents: [] },
  { limitMoney: 200, presents: [present(MEAL, 2), present(WASH, '1')] },
  { limitMoney: 500, presents: [present(MEAL, 5), present(WASH, '1')] },
]

/**
 * Needs `activities` in rising order, because the last limit reached wins: 250 yuan gets the gifts
 * of 200, and 500 those of 500. Below 100, or with something that is no number, there is no
 * activity.
 */
const activityFor = (amount: unknown) => activities.findLast(({ limitMoney }) => limitMoney <= Number(amount))

// Shows beforehand what a recharge would bring, by the same rule that `whenPaid.recharge` applies.
// Without gifts the list is empty.
on(getUserUsableActivityApi, ({ data }) => ({
  id: 7,
  presents: activityFor(data.balance)?.presents.map(({ name, num }) => ({ name, num })) ?? [],
}))

// Credits the amount itself first; the gifts come on top and do not change the balance.
whenPaid.recharge = ({ owner, amount, title, orderno }) => {
  card.change(owner, amount, 'recharged', title, { orderno })
  for (const { name, num, expireMonth } of activityFor(amount)?.presents ?? []) {
    const ends = dayjs().add(expireMonth, 'month')
    // One coupon is added per round: 200 yuan brings two meal coupons and one for a car wash.
    for (let count = 0; count < Number(num); count++) {
      // Meal coupons belong to the network coupons, and the others are given as card coupons. Both
      // get the order number, which ties them to the recharge.
      if (name === MEAL) addNetworkCoupon(owner, { name, type: AMOUNT, value: 10 }, timeText(ends)).broughtBy = orderno
      else give(owner, { type: COUPON, coupon: { ...washCoupon(1), useEndTime: timeText(ends) } }, title, orderno)
    }
  }
}

/**
 * Looked up at each use and not once at load. The member must exist, as nothing handles a missing
 * one.
 */
const owner = () => memberOf('13800000001')!

/**
 * The page tells the kinds apart by `type`: 1 for a recharge, 0 for a membership.
 */
const pageOf = ({ orderno, kind }: Order) =>
  appPage('pagesLz/order/paidDetail', { orderno, type: kind === 'recharge' ? 1 : 0 })

// The defaults fit package 2 in `memberships.ts`, with its name and price.
action('Orders', 'newMembershipOrder', 'A new unpaid order of a membership', ({ ruleId = 2 }) =>
  pageOf(addOrder({ kind: 'membership', owner: owner(), title: '付费会员-季卡', amount: 49.9, details: { ruleId } })),
)

// The default of 200 yuan is just enough for the first gifts.
action('Orders', 'newRechargeOrder', 'A new unpaid order of a recharge', ({ amount = 200 }) =>
  pageOf(addOrder({ kind: 'recharge', owner: owner(), title: '储值', amount, details: {} })),
)
