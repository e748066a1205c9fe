/*
 * Turns a wish to open or join a team into an order, and credits the card once the whole price is
 * in. The request takes the seat first and then sells the part that this seat still owes: the
 * first part, or the rest once the team has formed. The order carries the team's id rather than
 * the team, so the handlers for payment and closing look up team and seat again, as either may be
 * gone by then.
 */
import { createUserBalanceOrder, removeOrderPay } from '@/api/appApi'
import { DRAWS, give } from '../gifts'
import { answer, on, Refusal } from '../kit'
import { card } from '../memberCard'
import { member } from '../members'
import { addOrder, cancelOrder, orderOf, orders, wechat, whenClosed, whenPaid } from '../orders'
import { bonusFor, FORMED, isOver, joinTeam, leaveTeam, openTeam, seatOf, statusOf, teams } from '../rechargeTeams'

on(createUserBalanceOrder, call => {
  const owner = member(call)
  const { type, teamid } = call.data
  // The new order replaces those for teams that the member has begun earlier and not paid.
  for (const order of orders)
    if (order.kind === 'team' && order.owner === owner && order.state === 'unpaid') cancelOrder(order)
  const OPEN = 1
  const team = type === OPEN ? openTeam(owner, call.data) : joinTeam(owner, teamid)
  const { paid } = seatOf(team, owner) ?? {}
  if (!paid || paid === 'all') throw new Refusal('该拼团无需支付')
  if (isOver(team)) throw new Refusal('拼团已结束')
  const isRest = paid === 'first'
  if (isRest && statusOf(team) !== FORMED) throw new Refusal('成团后才能支付尾款')
  const { doormoney, beforemoney } = team.rule
  // With a doormoney of 500 and a beforemoney of 100, the first order is for 100 and the rest for
  // 400. Where the two are equal, the first order covers the whole price.
  const order = addOrder({
    kind: 'team',
    owner,
    title: isRest ? '拼团充值尾款' : '好友拼团充值',
    amount: isRest ? doormoney - beforemoney : beforemoney,
    details: { team: team.id, isRest },
  })
  const { timeStamp, nonceStr, signType, paySign } = wechat(order)
  return answer({
    teamid: team.id,
    data: {
      orderno: order.orderno,
      appId: 'wx0000000000000000',
      timestamp: timeStamp,
      noncestr: nonceStr,
      prepayid: order.orderno,
      signType,
      sign: paySign,
    },
  })
})

whenPaid.team = ({ owner, details, title, orderno }) => {
  const team = teams.find(({ id }) => id === details.team)
  const seat = team && seatOf(team, owner)
  if (!seat) throw new Refusal('拼团不存在或已取消')
  // Once the time is up, the team is settled: a later payment goes back to the member.
  if (isOver(team)) throw new Refusal('拼团已结束')
  // The member may have paid on another phone already: the second payment goes back.
  if (seat.paid !== (details.isRest ? 'first' : 'nothing')) throw new Refusal('该拼团无需支付')
  const { doormoney, beforemoney, gives = [] } = team.rule
  seat.paid = details.isRest || beforemoney === doormoney ? 'all' : 'first'
  if (seat.paid !== 'all') return
  // The first of two payments has returned above without touching the card, so the rest credits
  // the whole doormoney, 500 and not 400, plus the bonus for the seats taken at this moment. A
  // price paid in one go gets no bonus here.
  const gift = details.isRest ? bonusFor(team.rule, team.seats.length) : 0
  card.change(owner, doormoney + gift, 'recharged', title, { gift, orderno })
  if (gives.some(({ grouptype }) => grouptype === 4)) give(owner, { type: DRAWS, number: 1 }, '拼团奖励')
}

whenClosed.team = ({ owner, details }) => {
  const team = teams.find(({ id }) => id === details.team)
  const seat = team && seatOf(team, owner)
  if (seat) leaveTeam(team, seat)
}

on(removeOrderPay, call => cancelOrder(orderOf(call, 'team')))
