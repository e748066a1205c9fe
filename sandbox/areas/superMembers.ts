import dayjs from 'dayjs'
import {
  balancePayApi,
  getMemberPaidMemberOrderDetailApi,
  getMemberPaidMemberSave,
  getOrderStatusApi,
  getPayRecordApi,
  userReopenApi,
  wechatPayApi,
} from '@/api/appApi'
import type { MembershipOffer, Sent } from '@/types'
import { answer, type Call, on, page, Refusal } from '../kit'
import { invoiceOf } from '../invoices'
import { member, type Member } from '../members'
import { addOrder, type Order, orders, outcomes, payRequest } from '../orders'
import { purse } from './memberCode'

type Purchase = Order<'superMember'>

const YEARLY = 2

const offers: (Sent<MembershipOffer> & { id: number; price: number; canPayNumber: number })[] = [
  {
    id: 1,
    name: '超级会员月卡',
    price: 19.9,
    originalPrice: 30,
    isRecommend: 2,
    recommend: '新人首选',
    remark: '开通即享服务区餐饮、加油、充电专属优惠',
    rule: '会员自支付成功之日起生效;权益每月1日发放;购买后不支持退款',
    canPayNumber: 3,
    endPurchasingDate: '2027-12-31 00:00:00',
    giveList: [
      { type: 1, giftPeriod: 1, number: 500 },
      { type: 2, giftPeriod: 2, number: '10' },
      { type: 3, giftPeriod: 2, number: 2, name: '加油满减券' },
      { type: 5, giftPeriod: 1, number: 1, name: '途憩保温杯' },
    ],
  },
  {
    id: YEARLY,
    name: '超级会员年卡',
    price: 168,
    originalPrice: 360,
    rule: '一年有效;每人限购一份',
    canPayNumber: 1,
    endPurchasingDate: '2027-12-31 00:00:00',
    giveList: [{ type: 4, giftPeriod: 2, number: 3, name: '幸运抽奖' }],
  },
  { id: 3, name: '车队共享卡', price: 999, canPayNumber: 0, endPurchasingDate: '2027-12-31 00:00:00' },
]

const isPurchase = (order: Order): order is Purchase => order.kind === 'superMember'
const purchasesOf = (owner: Member) => orders.filter(isPurchase).filter(order => order.owner === owner)
const countOf = (owner: Member, id: number) =>
  purchasesOf(owner)
    .filter(({ state, details }) => state === 'paid' && details.offer === id)
    .reduce((sum, { details }) => sum + details.number, 0)

const endOf = ({ payTime, details: { offer, number } }: Purchase) =>
  dayjs(payTime).add(number * (offer === YEARLY ? 12 : 1), 'month')

on(getMemberPaidMemberSave, call => {
  const owner = member(call)
  const paid = purchasesOf(owner).filter(({ state }) => state === 'paid')
  return {
    headimage: owner.headimage,
    userName: owner.name || owner.nickname,
    userId: owner.id,
    phone: owner.phone,
    isSuperVip: paid.length > 0,
    lastTime: paid[0] && endOf(paid[0]).format('YYYY-MM-DD HH:mm:ss'),
    balance: purse(owner).wallet.toFixed(2),
    paidMembers: offers.map(offer => {
      const number = countOf(owner, offer.id)
      return { ...offer, number, canPayNumber: Math.max(0, offer.canPayNumber - number) }
    }),
  }
})

function order(call: Call): Purchase {
  const owner = member(call)
  const offer = offers.find(({ id }) => String(id) === String(call.data.pardId))
  const number = Number(call.data.number)
  if (!offer || !(number >= 1)) throw new Refusal('套餐不存在')
  if (countOf(owner, offer.id) + number > offer.canPayNumber) throw new Refusal('已达购买上限')
  return addOrder({
    kind: 'superMember',
    owner,
    title: offer.name!,
    amount: Math.round(offer.price * number * 100) / 100,
    details: { offer: offer.id, number },
  })
}

on(balancePayApi, call => {
  const owner = member(call)
  const added = order(call)
  if (purse(owner).wallet < added.amount) throw new Refusal('余额不足请充值')
  purse(owner).wallet = Math.round((purse(owner).wallet - added.amount) * 100) / 100
  added.payName = '会员卡'
  outcomes.paid(added)
  return null
})

on(wechatPayApi, call => {
  const added = order(call)
  const { data } = payRequest(added, '微信').fields as { data?: object }
  return { data: { ...data, orderno: added.orderno } }
})

const find = (call: Call) => {
  const found = purchasesOf(member(call)).find(({ orderno }) => orderno === call.data.orderNo)
  if (!found) throw new Refusal('订单不存在')
  if (found.questions !== undefined && found.questions-- < 1) outcomes.paid(found)
  return found
}

on(getOrderStatusApi, call => answer({ code: find(call).state === 'paid' ? '9000' : '9001' }))

const [INVOICABLE, WAITING, INVOICED] = [1, 2, 3]
const stateOf = (order: Purchase) => {
  const invoice = invoiceOf(order)
  if (!invoice) return INVOICABLE
  return invoice.state === 'waiting' ? WAITING : INVOICED
}

on(getPayRecordApi, call => {
  const paid = purchasesOf(member(call)).filter(({ state }) => state === 'paid')
  const records = paid.map(order => ({
    orderNo: order.orderno,
    pardName: order.title,
    payTime: order.payTime,
    totalMoney: order.amount,
    isInvoice: stateOf(order),
    status: 2,
  }))
  return page(records, call.data)
})

on(getMemberPaidMemberOrderDetailApi, call => {
  const found = find(call)
  const { owner, title, createTime, payTime, payName, amount, details } = found
  const invoice = invoiceOf(found)
  return {
    order: {
      userName: owner.name || owner.nickname,
      pardName: title,
      createTime,
      payTime,
      payname: payName,
      startTime: payTime,
      endTime: endOf(found).format('YYYY-MM-DD'),
      price: amount / details.number,
      number: details.number,
      totalMoney: amount,
      isInvoice: stateOf(found),
    },
    invoice: [{ money: amount, fpjpg: invoice && `${call.origin}/invoices/${invoice.id}-0` }],
    status: invoice && ['waiting', 'reversing'].includes(invoice.state) ? 1 : 0,
  }
})

on(userReopenApi, call => {
  const invoice = invoiceOf(find(call))
  if (invoice?.state !== 'issued') throw new Refusal('发票尚未开具')
  invoice.state = 'reversing'
  return answer({ msg: '已提交冲红申请' })
})
