/*
 * Sells super memberships and brings the gifts that belong to them. A purchase starts as an order
 * made by `order`, is paid by card or WeChat, and on payment reaches `whenPaid.superMember`, which
 * gives the one-time gifts. Monthly gifts come from `bringMonthly`, which runs after a payment and
 * also through `whenSeen`; `broughtFor` remembers how far each order has got, so that no month is
 * given twice. The other handlers show the offers, the purchases and the state of their invoices.
 */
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
import type { MembershipOffer, MembershipRight, Sent } from '@/types'
import { fuelCoupon } from '../couponKinds'
import { COUPON, DRAWS, give, GOODS, MONEY, POINTS, type Present } from '../gifts'
import { invoiceOf } from '../invoices'
import { answer, atStart, type Call, on, page, Refusal, state } from '../kit'
import { card } from '../memberCard'
import { member, type Member, memberOf, whenSeen } from '../members'
import { addOrder, isBought, type Order, orders, outcomes, payFrom, payRequest, whenPaid } from '../orders'
import { isRunning, monthsOf, superTerms } from '../terms'
import { daysAgo, inDays, timeText } from '../times'

type MemberPurchase = Order<'superMember'>

/** How the offers number their gifts. */
const kinds: Record<number, number> = { [POINTS]: 1, [MONEY]: 2, [COUPON]: 3, [DRAWS]: 4, [GOODS]: 5 }

interface Right extends Present {
  monthly?: boolean
}

interface Offer extends Sent<MembershipOffer> {
  id: number
  name: string
  price: number
  canPayNumber: number
  rights: Right[]
}

const offers: Offer[] = [
  {
    id: 1,
    name: '超级会员月卡',
    price: 19.9,
    originalPrice: 29.9,
    isRecommend: 2,
    recommend: '新人首选',
    remark: '开通即享服务区餐饮、加油、充电专属优惠',
    rule: '会员自支付成功之日起生效;每月权益自生效当日起按月到账;购买后不支持退款',
    canPayNumber: 3,
    rights: [
      { type: POINTS, number: 500 },
      { type: MONEY, number: 10, monthly: true },
      { type: COUPON, number: 2, coupon: { ...fuelCoupon(200, 10), name: '加油满减券' }, monthly: true },
      { type: GOODS, name: '途憩保温杯' },
    ],
  },
  {
    id: 2,
    name: '超级会员年卡',
    price: 168,
    originalPrice: 360,
    rule: '一年有效;每人限购一份',
    canPayNumber: 1,
    rights: [{ type: DRAWS, number: 3, monthly: true }],
  },
  { id: 3, name: '车队共享卡', price: 999, canPayNumber: 0, rights: [] },
]

/**
 * The type is translated to the numbering of the offers. A name is taken from the gift itself,
 * then from its coupon; draws have a fixed one, and other gifts may go without.
 */
const shown = ({ type, number = 1, name, coupon, monthly }: Right): Sent<MembershipRight> => ({
  type: kinds[type],
  giftPeriod: monthly ? 2 : 1,
  number: monthly ? String(number) : number,
  name: name ?? coupon?.name ?? (type === DRAWS ? '幸运抽奖' : undefined),
})

/** The second demo member has been a super member for some weeks. */
atStart(() => {
  // The last offer can't be bought through `order`, as its limit is 0, so this purchase is added
  // directly as paid.
  const { id, name: title, price: amount } = offers.at(-1)!
  const createTime = daysAgo(40)
  addOrder({
    kind: 'superMember',
    owner: memberOf('13800000002')!,
    ...{ title, amount, createTime, payTime: createTime },
    state: 'paid',
    payName: '微信',
    details: { offer: id, number: 1 },
  })
})

const isPurchase = (order: Order): order is MemberPurchase => order.kind === 'superMember'
const purchasesOf = (owner: Member) => orders.filter(isPurchase).filter(order => order.owner === owner)
/**
 * Counts pieces, not orders, and just those that are paid: one order for two cards uses up two of
 * the limit.
 */
const countOf = (owner: Member, id: number) =>
  purchasesOf(owner)
    .filter(({ state, details }) => state === 'paid' && details.offer === id)
    .reduce((sum, { details }) => sum + details.number, 0)

const rightsOf = ({ details }: MemberPurchase) => offers.find(({ id }) => id === details.offer)?.rights ?? []

/** By order number, for how many months the purchase has already brought its monthly gifts. */
const broughtFor = state<Record<string, number>>(() => ({}))

/**
 * Gives the monthly gifts that have fallen due since the last call, for each term of the member.
 * Repeated calls are harmless, because a month that is already counted is skipped.
 */
function bringMonthly(owner: Member) {
  for (const { order, start } of superTerms(owner)) {
    // The first month counts from its first day, hence the 1. A term that began 40 days ago has
    // one full month behind it, so two months have begun; if one was brought before, the loop runs
    // once. A term in the future gives 0, and the length of the term is the upper limit.
    const begun = start.isAfter() ? 0 : Math.min(monthsOf(order.details), dayjs().diff(start, 'month') + 1)
    for (let month = broughtFor[order.orderno] ?? 0; month < begun; month++)
      for (const right of rightsOf(order))
        if (right.monthly) give(owner, right, `${order.title}每月权益`, order.orderno)
    broughtFor[order.orderno] = begun
  }
}
whenSeen.push(bringMonthly)

whenPaid.superMember = order => {
  const { owner, title, details } = order
  // An order whose offer is not in the list has no limit here and gets no gifts.
  const { canPayNumber = Infinity } = offers.find(({ id }) => id === details.offer) ?? {}
  // Several unpaid orders can each pass the check in `order`, so the limit is tested again on
  // payment. The count is expected to include this order: with a limit of 3, the third piece
  // passes and the fourth is refused. This must come before the gifts.
  if (countOf(owner, details.offer) > canPayNumber) throw new Refusal('已达购买上限，款项将原路退回')
  // One-time gifts grow with the number bought: two cards with 500 points each bring 1000. A gift
  // without a number counts as one.
  for (const right of rightsOf(order))
    if (!right.monthly)
      give(owner, { ...right, number: details.number * (right.number ?? 1) }, `${title}开通礼`, order.orderno)
  // A term that starts now brings its first month at once, without waiting until the member is
  // seen again.
  bringMonthly(owner)
}

on(getMemberPaidMemberSave, call => {
  const owner = member(call)
  const held = superTerms(owner)
  // The end of the last term is sent even if that term is over; `isSuperVip` tells whether one is
  // running.
  const last = held.at(-1)
  return {
    headimage: owner.headimage,
    userName: owner.name || owner.nickname,
    userId: owner.id,
    phone: owner.phone,
    isSuperVip: isRunning(held) ? '1' : '0',
    lastTime: last && timeText(last.end),
    balance: card.balance(owner).toFixed(2),
    paidMembers: offers.map(({ rights, ...offer }) => {
      const number = countOf(owner, offer.id)
      // Without the floor at 0, the member who holds the third offer, with its limit of 0, would
      // see -1.
      const canPayNumber = Math.max(0, offer.canPayNumber - number)
      return { ...offer, endPurchasingDate: inDays(270), number, canPayNumber, giveList: rights.map(shown) }
    }),
  }
})

/**
 * Adds an unpaid purchase, which the caller then has to pay. The price comes from the offer, not
 * from the request.
 */
function order(call: Call): MemberPurchase {
  const owner = member(call)
  const offer = offers.find(({ id }) => String(id) === String(call.data.pardId))
  const number = Number(call.data.number)
  // Written as a negated comparison so that NaN, from a missing or unreadable number, is refused
  // too.
  if (!offer || !(number >= 1)) throw new Refusal('套餐不存在')
  if (countOf(owner, offer.id) + number > offer.canPayNumber) throw new Refusal('已达购买上限')
  // Three cards at 19.9 are not exact in floating point; rounding to hundredths gives 59.7.
  return addOrder({
    kind: 'superMember',
    owner,
    title: offer.name,
    amount: Math.round(offer.price * number * 100) / 100,
    details: { offer: offer.id, number },
  })
}

on(balancePayApi, call => {
  payFrom(card, order(call), '会员卡')
  return null
})

on(wechatPayApi, call => {
  const added = order(call)
  // The order number is added to the payment data so that the caller can ask for the state of the
  // order later.
  const { data } = payRequest(added, '微信').fields as { data?: object }
  return { data: { ...data, orderno: added.orderno } }
})

const find = (call: Call) => {
  const found = purchasesOf(member(call)).find(({ orderno }) => orderno === call.data.orderNo)
  if (!found) throw new Refusal('订单不存在')
  // A payment under way is settled after some questions: with `questions` at 1, the first call
  // lowers it to 0 and the second marks the order as paid. Each handler that uses `find` counts as
  // a question, not just the one for the status.
  if (found.questions !== undefined && found.questions-- < 1) outcomes.paid(found)
  return found
}

on(getOrderStatusApi, call => answer({ code: find(call).state === 'paid' ? '9000' : '9001' }))

const [INVOICABLE, WAITING, INVOICED] = [1, 2, 3]
/**
 * An unpaid or refunded order gives 0. An invoice that is being reversed counts as waiting, like
 * one not yet issued.
 */
const stateOf = (order: MemberPurchase) => {
  if (order.state !== 'paid') return 0
  const invoice = invoiceOf(order)
  if (!invoice) return INVOICABLE
  return ['waiting', 'reversing'].includes(invoice.state) ? WAITING : INVOICED
}

on(getPayRecordApi, call => {
  const bought = purchasesOf(member(call)).filter(isBought)
  const records = bought.map(order => ({
    orderNo: order.orderno,
    pardName: order.title,
    payTime: order.payTime,
    totalMoney: order.amount,
    isInvoice: stateOf(order),
    status: order.state === 'paid' ? 2 : 3,
  }))
  return page(records, call.data)
})

on(getMemberPaidMemberOrderDetailApi, call => {
  const found = find(call)
  const { owner, title, createTime, payTime, payName, amount, details } = found
  // Terms are matched by the order object itself. An order without a term leaves start and end
  // undefined.
  const term = superTerms(owner).find(({ order }) => order === found)
  const invoice = invoiceOf(found)
  return {
    order: {
      userName: owner.name || owner.nickname,
      pardName: title,
      createTime,
      payTime,
      payname: payName,
      startTime: term && timeText(term.start),
      endTime: term?.end.format('YYYY-MM-DD'),
      price: amount / details.number,
      number: details.number,
      totalMoney: amount,
      isInvoice: stateOf(found),
    },
    invoice:
      found.state !== 'paid' ? [] : [{ money: amount, fpjpg: invoice && `${call.origin}/invoices/${invoice.id}-0` }],
    status: invoice && ['waiting', 'reversing'].includes(invoice.state) ? 1 : 0,
  }
})

on(userReopenApi, call => {
  const invoice = invoiceOf(find(call))
  // Only an issued invoice can be reversed, so a second request is refused while the first is
  // under way.
  if (invoice?.state !== 'issued') throw new Refusal('发票尚未开具')
  invoice.state = 'reversing'
  return answer({ msg: '已提交冲红申请' })
})
