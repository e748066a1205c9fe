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
import { type Call, on } from '../kit'
import { memberOf } from '../members'
import { addOrder, cancelOrder, type Order, orderOf, payRequest, whenPaid } from '../orders'
import { purse } from './memberCode'

const statuses = { unpaid: 0, paying: -1, paid: 1, refunded: 2, closed: 3 }

const common = ({ orderno, state, payName, createTime, payTime, updateTime }: Order) => ({
  orderno,
  status: statuses[state],
  payName,
  createTime,
  payTime,
  updateTime,
})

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
  return { ...common(order), balance: order.amount.toFixed(2) }
})
on(payOrderRechargeApi, call => payRequest(recharge(call), call.data.payName))
on(cancelRechargeOrderApi, call => cancelOrder(recharge(call)))

on(getUserUsableActivityApi, ({ data: { balance } }) => {
  const vouchers = Math.min(5, Math.floor(Number(balance) / 100))
  if (!vouchers) return { presents: [] }
  return {
    id: 7,
    presents: [
      { name: '10元餐饮券', num: vouchers },
      { name: '洗车券', num: '1' },
    ],
  }
})

whenPaid.membership = ({ owner }) => void (owner.isPaidUser = true)
whenPaid.recharge = ({ owner, amount }) => void (purse(owner).wallet += amount)

const owner = () => memberOf('13800000001')!

/** The address of an order's page, to which nothing in the app leads. */
const pageOf = ({ orderno, kind }: Order) =>
  appPage('pagesLz/order/paidDetail', { orderno, type: kind === 'recharge' ? 1 : 0 })

action('Orders', 'newMembershipOrder', 'A new unpaid order of a membership', ({ ruleId = 2 }) =>
  pageOf(addOrder({ kind: 'membership', owner: owner(), title: '付费会员-季卡', amount: 49.9, details: { ruleId } })),
)

action('Orders', 'newRechargeOrder', 'A new unpaid order of a recharge', ({ amount = 200 }) =>
  pageOf(addOrder({ kind: 'recharge', owner: owner(), title: '储值', amount, details: {} })),
)
