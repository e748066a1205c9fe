import dayjs from 'dayjs'
import {
  checkMyTeamOrderPaystatus,
  createUserBalanceOrder,
  getGroupDetails,
  getGroupProfile,
  getGroupRule,
  getMyTeam,
  getopenGroupTeam,
  getshareLink,
  getTeamUser,
  kickUser,
  removeOrderPay,
} from '@/api/appApi'
import type { ListedTeam, Sent, TeamRule } from '@/types'
import { action, appPage, link } from '../control'
import { DRAWS, give, MONEY } from '../gifts'
import { others } from '../invitations'
import { answer, atStart, type Call, on, picture, Refusal, state } from '../kit'
import { card } from '../memberCard'
import { member, type Member } from '../members'
import { addOrder, cancelOrder, lookAfter, type Order, orderOf, orders, wechat, whenClosed, whenPaid } from '../orders'

interface Rule extends Sent<TeamRule> {
  id: number
  groupnumber: number
  /** What is recharged in all, and what of it comes first. */
  doormoney: number
  beforemoney: number
}

interface Activity {
  id: number
  /** 2: everybody recharges the same, and any team gets something. */
  pattern: 1 | 2
  rules: Rule[]
}

const fixed: Activity = {
  id: 61,
  pattern: 2,
  rules: [
    {
      id: 610,
      groupnumber: 4,
      doormoney: 800,
      beforemoney: 800,
      money: 800,
    },
  ],
}

const ruled: Activity = {
  id: 62,
  pattern: 1,
  rules: [
    {
      id: 621,
      groupnumber: 3,
      prepay: 1,
      doormoney: 1000,
      beforemoney: 10,
      gives: [{ grouptype: 1, givenumber: 50, name: '充值红包' }],
    },
    {
      id: 622,
      groupnumber: 5,
      prepay: '1',
      doormoney: 2000,
      beforemoney: 20,
      gives: [
        { grouptype: 1, givenumber: '130', name: '充值红包' },
        { grouptype: 4, givenumber: 1, name: '转盘抽奖机会' },
      ],
    },
  ],
}

const activities = [fixed, ruled]

/** What each member of a team of so many gets on top. */
const bonusFor = ({ id }: Rule, size: number) => ({ 621: 50, 622: 130 })[id] ?? [0, 15, 15, 25, 35][size]!

interface Seat {
  who: Pick<Member, 'nickname' | 'headImg'> & { id: number }
  /** Somebody who has an account here. */
  owner?: Member
  paid: 'nothing' | 'first' | 'all'
}

interface Team {
  id: number
  activity: Activity
  rule: Rule
  seats: Seat[]
  ends: string
  isSettled?: boolean
}

const time = (hours: number) => dayjs().add(hours, 'hour').format('YYYY-MM-DD HH:mm:ss')

/** The newest first. */
const teams = state<Team[]>(() => [])
const running = state<{ activity?: Activity }>(() => ({ activity: fixed }))
const numbers = state(() => ({ last: 8100 }))

const isFull = ({ seats, rule }: Team) => seats.length >= rule.groupnumber
const isOver = ({ ends }: Team) => !dayjs().isBefore(ends)

/** Gives what each has got by the end: gifts for a team, or a deposit that has led to nothing. */
function settle(team: Team) {
  if (team.isSettled || !isOver(team)) return
  team.isSettled = true
  const { activity, rule, seats } = team
  const size = seats.filter(({ paid }) => paid !== 'nothing').length
  for (const { owner, paid } of seats) {
    if (!owner) continue
    if (paid === 'first') card.change(owner, rule.beforemoney, 'returned', '拼团定金转余额')
    if (activity !== fixed || paid !== 'all') continue
    give(owner, { type: MONEY, number: bonusFor(rule, size) }, '拼团红包')
    if (size === rule.groupnumber) give(owner, { type: DRAWS, number: 1 }, '拼团奖励')
  }
}

const current = () => {
  teams.forEach(settle)
  return teams
}

function teamOf(id: unknown): Team {
  const found = current().find(team => team.id === Number(id))
  if (!found) throw new Refusal('拼团不存在或已取消')
  return found
}

const [FORMING, FORMED, FAILED] = [1, 2, 3]

function statusOf(team: Team) {
  if (isFull(team) || (isOver(team) && team.activity === fixed)) return FORMED
  return isOver(team) ? FAILED : FORMING
}

const seatOf = ({ seats }: Team, owner: Member) => seats.find(seat => seat.owner === owner)
const ordersOf = (team: Team, owner: Member) =>
  orders.filter((order): order is Order<'team'> => {
    const isTeam = order.kind === 'team' && (order as Order<'team'>).details.team === team.id
    return isTeam && order.owner === owner
  })

function recordOf(team: Team, owner: Member): Sent<ListedTeam> {
  const { id, activity, rule, seats, ends } = team
  const seat = seatOf(team, owner)
  const isWaiting = ordersOf(team, owner).some(({ state }) => state === 'paying')
  return {
    teamid: id,
    groupid: activity.id,
    ruleid: activity === fixed ? undefined : rule.id,
    pattern: activity.pattern,
    worths: bonusFor(rule, rule.groupnumber),
    givemoney: bonusFor(rule, rule.groupnumber),
    groupstatus: statusOf(team),
    groupnumber: rule.groupnumber,
    neednumber: rule.groupnumber - seats.length,
    endtime: ends,
    finish: seat?.paid === 'all' ? 1 : isWaiting ? 2 : 0,
    isok: seat && seat.paid !== 'nothing' ? 1 : 0,
    money: rule.money,
    prepay: rule.prepay,
    beforemoney: rule.beforemoney,
    doormoney: rule.doormoney,
  }
}

on(getGroupDetails, () => {
  const { activity } = running
  if (!activity) return {}
  const { id, pattern, rules } = activity
  const privateGroup = activity === ruled ? { id: fixed.id } : undefined
  return { openGroup: { id, pattern, rules }, privateGroup }
})

/** A team begins with the payment of its leader, also with one that is on its way. */
const hasBegun = (team: Team) => {
  const [{ owner, paid }] = team.seats as [Seat]
  return paid !== 'nothing' || (!!owner && ordersOf(team, owner).some(({ state }) => state === 'paying'))
}

const teamsOf = (owner: Member, groupid: unknown) =>
  current()
    .filter(team => team.activity.id === Number(groupid) && seatOf(team, owner) && hasBegun(team))
    .map(team => recordOf(team, owner))

on(getMyTeam, call => {
  const owner = member(call)
  for (const team of teams) if (statusOf(team) === FORMING) ordersOf(team, owner).forEach(lookAfter)
  return teamsOf(owner, call.data.groupid)
})

on(checkMyTeamOrderPaystatus, call => {
  const owner = member(call)
  const team = teams.find(({ id }) => id === Number(call.data.teamid))
  if (team) ordersOf(team, owner).forEach(lookAfter)
  return teamsOf(owner, call.data.groupid)
})

on(getopenGroupTeam, call => {
  const owner = member(call)
  const { groupid = running.activity?.id } = call.data
  return current()
    .filter(team => team.activity.id === Number(groupid) && !seatOf(team, owner) && statusOf(team) === FORMING)
    .filter(hasBegun)
    .map(team => recordOf(team, owner))
})

on(getGroupProfile, () => ({ odetail_top: 66 }))

on(getGroupRule, call => {
  const owner = member(call)
  const { teamid, ruleid, groupid } = call.data
  const formed = 326 + teams.filter(team => statusOf(team) === FORMED).length
  if (!teamid) {
    const activity = activities.find(({ id }) => id === Number(groupid))
    const rule = activity?.rules.find(({ id }) => id === Number(ruleid)) ?? activity?.rules[0]
    if (!activity || !rule) throw new Refusal('活动不存在或已结束')
    const { gives, ...known } = rule
    return answer({
      alreadynum: formed,
      data: {
        ...known,
        pattern: activity.pattern,
        givemoney: bonusFor(rule, rule.groupnumber),
        gives: gives?.map(({ name, ...gift }) => ({ ...gift, givename: name })),
      },
    })
  }
  const team = teamOf(teamid)
  const { neednumber, ...record } = recordOf(team, owner)
  return answer({
    alreadynum: formed,
    data: {
      groupnumber: record.groupnumber,
      worths: record.worths,
      pattern: record.pattern,
      money: record.money,
      prepay: record.prepay,
      beforemoney: record.beforemoney,
      doormoney: record.doormoney,
      groupstatus: record.groupstatus,
      endtime: record.endtime,
      state: isOver(team) ? 1 : 0,
      needuser: neednumber,
      teamuserid: team.seats[0]!.who.id,
      succeed: team.seats.filter(({ paid }) => paid !== 'all').length,
    },
  })
})

const [JOINABLE, OWES_FIRST, OWES_REST, DONE] = [1, 2, 3, 4]

on(getTeamUser, call => {
  const owner = member(call)
  const team = teamOf(call.data.teamid)
  const seat = seatOf(team, owner)
  const due = { nothing: OWES_FIRST, first: statusOf(team) === FORMED ? OWES_REST : DONE, all: DONE }
  return answer({
    userstatus: seat ? due[seat.paid] : JOINABLE,
    data: team.seats.map(({ who, paid }) => ({
      headimage: who.headImg,
      userid: who.id,
      teamid: team.id,
      finish: paid === 'all' ? 1 : 0,
      isok: paid === 'nothing' ? 0 : 1,
    })),
  })
})

function open(owner: Member, { groupid, ruleid }: Call['data']): Team {
  const activity = activities.find(
    ({ id, rules }) => id === Number(groupid) || rules.some(({ id }) => id === Number(ruleid)),
  )
  if (!activity || activity !== running.activity) throw new Refusal('活动不存在或已结束')
  const rule = activity.rules.find(({ id }) => id === Number(ruleid)) ?? activity.rules[0]!
  const team: Team = { id: ++numbers.last, activity, rule, seats: [], ends: time(4) }
  team.seats.push({ who: owner, owner, paid: 'nothing' })
  teams.unshift(team)
  return team
}

function join(owner: Member, teamid: unknown): Team {
  const team = teamOf(teamid)
  if (seatOf(team, owner)) return team
  if (statusOf(team) !== FORMING || isOver(team)) throw new Refusal('来晚了，该团已满员或已结束')
  team.seats.push({ who: owner, owner, paid: 'nothing' })
  return team
}

on(createUserBalanceOrder, call => {
  const owner = member(call)
  const { type, teamid } = call.data
  // What was begun before and never paid gives way.
  for (const order of orders)
    if (order.kind === 'team' && order.owner === owner && order.state === 'unpaid') cancelOrder(order)
  const OPEN = 1
  const team = type === OPEN ? open(owner, call.data) : join(owner, teamid)
  const { paid } = seatOf(team, owner) ?? {}
  if (!paid || paid === 'all') throw new Refusal('该拼团无需支付')
  if (isOver(team)) throw new Refusal('拼团已结束')
  const isRest = paid === 'first'
  if (isRest && statusOf(team) !== FORMED) throw new Refusal('成团后才能支付尾款')
  const { doormoney, beforemoney } = team.rule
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
  // The deposits are settled by now.
  if (isOver(team)) throw new Refusal('拼团已结束')
  // Two phones of a member may pay for the same.
  if (seat.paid !== (details.isRest ? 'first' : 'nothing')) throw new Refusal('该拼团无需支付')
  const { doormoney, beforemoney, gives = [] } = team.rule
  seat.paid = details.isRest || beforemoney === doormoney ? 'all' : 'first'
  if (seat.paid !== 'all') return
  const gift = details.isRest ? bonusFor(team.rule, team.seats.length) : 0
  card.change(owner, doormoney + gift, 'recharged', title, { gift, orderno })
  if (gives.some(({ grouptype }) => grouptype === 4)) give(owner, { type: DRAWS, number: 1 }, '拼团奖励')
}

/** A place for which nothing has been paid is free again; without its leader there is no team. */
function leave(team: Team, seat: Seat) {
  if (seat.paid !== 'nothing') return
  const isLeader = seat === team.seats[0]
  if (isLeader) teams.splice(teams.indexOf(team), 1)
  else team.seats.splice(team.seats.indexOf(seat), 1)
}

whenClosed.team = ({ owner, details }) => {
  const team = teams.find(({ id }) => id === details.team)
  const seat = team && seatOf(team, owner)
  if (seat) leave(team, seat)
}

on(removeOrderPay, call => cancelOrder(orderOf(call, 'team')))

on(kickUser, call => {
  const owner = member(call)
  const { kickid, teamid } = call.data
  const team = teamOf(teamid)
  const seat = team.seats.find(({ who }) => who.id === Number(kickid))
  if (team.seats[0]!.owner !== owner) throw new Refusal('只有团长可以移除团员')
  if (!seat) throw new Refusal('该团员已不在团内')
  if (seat.paid !== 'nothing') throw new Refusal('该团员已支付，不能移除')
  leave(team, seat)
  return answer({ msg: '已移除该团员' })
})

on(getshareLink, call => {
  const { teamid, groupid, ruleid = '' } = call.data
  const { rule } = teamOf(teamid)
  return {
    sharetitle: `我正在拼团充值，一起领${bonusFor(rule, rule.groupnumber)}元红包`,
    sharecontent: '人越多，红包越大',
    slinks: call.origin + appPage('pagesActivities/groupBooking/joinDetail', { teamid, groupid, ruleid }),
    sharepic: picture('banner', 'welfare'),
  }
})

function befriend(isPaying: boolean) {
  const team = current().find(({ seats }) => seats[0]!.owner)
  if (!team || isFull(team) || isOver(team)) throw new Refusal('There is no team with a free place.')
  const friend = strangers.find(({ id }) => !team.seats.some(({ who }) => who.id === id))!
  team.seats.push({ who: friend, paid: !isPaying ? 'nothing' : team.activity === fixed ? 'all' : 'first' })
}

const strangers = others.map((person, index) => ({ ...person, id: 7000 + index }))

action('Teams and bargains', 'joinTeam', 'A friend joins the newest team', () => befriend(true))
action('Teams and bargains', 'takePlace', 'A friend takes a place there, and doesn’t pay', () => befriend(false))
action('Teams and bargains', 'endTeams', 'Teams run out of time', () => {
  for (const team of teams) team.ends = time(-0.01)
  current()
})
action('Teams and bargains', 'switchTeams', 'Teams with a fixed recharge, with a deposit, or none', () => {
  running.activity = running.activity === fixed ? ruled : running.activity === ruled ? undefined : fixed
  return running.activity ? `Activity ${running.activity.id}` : 'There is no activity.'
})

const strange = (activity: Activity, rule: Rule, ids: number[], hours: number): Team => ({
  id: ++numbers.last,
  activity,
  rule,
  seats: ids.map(id => ({ who: strangers[id]!, paid: rule.beforemoney === rule.doormoney ? 'all' : 'first' })),
  ends: time(hours),
})

atStart(() => {
  teams.push(
    strange(fixed, fixed.rules[0]!, [0, 4], 2.6),
    strange(fixed, fixed.rules[0]!, [3], 3.4),
    strange(ruled, ruled.rules[0]!, [5, 6], 1.7),
    strange(ruled, ruled.rules[1]!, [8, 9, 2], 30),
  )
})

const offer = { groupid: ruled.id, ruleid: 622 }
link(
  'Teams and bargains',
  'Open a team (once they are those with a deposit)',
  appPage('pagesActivities/groupBooking/openDetail', offer),
)
link(
  'Teams and bargains',
  'A friend’s team',
  appPage('pagesActivities/groupBooking/joinDetail', { teamid: 8101, groupid: fixed.id }),
)
link('Teams and bargains', 'Open teams to join', appPage('pagesActivities/groupBooking/join'))
