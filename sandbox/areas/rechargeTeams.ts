/*
 * Answers the pages about recharge teams and lets the sandbox's controls act as friends, end the
 * teams or switch the activity. The handlers share the `teams` list, and `recordOf` turns a team
 * into what one member sees of it. Handlers that report payments pass the member's orders to
 * `lookAfter` before they read the seats. Teams of strangers are there from the start; their seats
 * have no `owner`, which tells them from teams that a member has opened.
 */
import {
  checkMyTeamOrderPaystatus,
  getGroupDetails,
  getGroupProfile,
  getGroupRule,
  getMyTeam,
  getopenGroupTeam,
  getshareLink,
  getTeamUser,
  kickUser,
} from '@/api/appApi'
import type { ListedTeam, Sent } from '@/types'
import { action, appPage, link } from '../control'
import { others } from '../invitations'
import { answer, atStart, on, picture, Refusal } from '../kit'
import { member, type Member } from '../members'
import { lookAfter } from '../orders'
import {
  activities,
  type Activity,
  bonusFor,
  bonusOf,
  currentTeams,
  fixedRecharge,
  FORMED,
  FORMING,
  hasBegun,
  isFull,
  isOver,
  leaveTeam,
  nextTeamId,
  ordersOf,
  type Rule,
  running,
  seatOf,
  statusOf,
  type Team,
  teamOf,
  teams,
  withDeposit,
} from '../rechargeTeams'
import { inHours } from '../times'

function recordOf(team: Team, owner: Member): Sent<ListedTeam> {
  const { id, activity, rule, seats, ends } = team
  const seat = seatOf(team, owner)
  const isWaiting = ordersOf(team, owner).some(({ state }) => state === 'paying')
  // `finish` is 1 once the whole price is paid, 2 while an order is being paid and 0 otherwise;
  // `isok` is 1 from the first payment on. Unpaid seats count as taken: three seats in a team for
  // five leave a `neednumber` of 2. A member without a seat gets 0 for both `finish` and `isok`.
  return {
    teamid: id,
    groupid: activity.id,
    ruleid: activity === fixedRecharge ? undefined : rule.id,
    pattern: activity.pattern,
    worths: bonusOf(team),
    givemoney: bonusOf(team),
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
  const privateGroup = activity === withDeposit ? { id: fixedRecharge.id } : undefined
  return { openGroup: { id, pattern, rules }, privateGroup }
})

/**
 * A missing groupid becomes NaN, which equals no id, so the list is then empty.
 */
const teamsOf = (owner: Member, groupid: unknown) =>
  currentTeams()
    .filter(team => team.activity.id === Number(groupid) && seatOf(team, owner) && hasBegun(team))
    .map(team => recordOf(team, owner))

on(getMyTeam, call => {
  const owner = member(call)
  // This comes before `teamsOf`, so that a payment noticed here already shows in this answer.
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
  // With neither a groupid nor a running activity, the id ends up as NaN and no team matches.
  const { groupid = running.activity?.id } = call.data
  return currentTeams()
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
    // An unknown ruleid falls back to the activity's first rule. An unknown activity, or one
    // without rules, is refused below.
    const rule = activity?.rules.find(({ id }) => id === Number(ruleid)) ?? activity?.rules[0]
    if (!activity || !rule) throw new Refusal('活动不存在或已结束')
    // `gives` is taken out of the spread because its entries go out with `name` renamed to
    // `givename`. The bonus sent is that of a full team, as no seats exist yet.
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
  // This works for a member outside the team too, who may look at it before joining: the seat is
  // then undefined.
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
  ordersOf(team, owner).forEach(lookAfter)
  const seat = seatOf(team, owner)
  // After the first part, the rest is due only once the team has formed; until then the member
  // counts as done. The handler that creates orders refuses an earlier payment of the rest by the
  // same test.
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

on(kickUser, call => {
  const owner = member(call)
  const { kickid, teamid } = call.data
  const team = teamOf(teamid)
  const seat = team.seats.find(({ who }) => who.id === Number(kickid))
  // The first seat is the leader's. This test comes before the one for the seat, so that other
  // members get the same refusal whether or not the kickid is in the team.
  if (team.seats[0]!.owner !== owner) throw new Refusal('只有团长可以移除团员')
  if (!seat) throw new Refusal('该团员已不在团内')
  if (seat.paid !== 'nothing') throw new Refusal('该团员已支付，不能移除')
  leaveTeam(team, seat)
  return answer({ msg: '已移除该团员' })
})

on(getshareLink, call => {
  const { teamid, groupid, ruleid = '' } = call.data
  const { rule } = teamOf(teamid)
  // The title promises the bonus of a full team, however few seats are taken so far.
  return {
    sharetitle: `我正在拼团充值，一起领${bonusFor(rule, rule.groupnumber)}元红包`,
    sharecontent: '人越多，红包越大',
    slinks: call.origin + appPage('pagesActivities/groupBooking/joinDetail', { teamid, groupid, ruleid }),
    sharepic: picture('banner', 'welfare'),
  }
})

function befriend(isPaying: boolean) {
  // Looks for a team whose first seat has an `owner`, which passes over the teams of strangers
  // pushed at the start.
  const team = currentTeams().find(({ seats }) => seats[0]!.owner)
  if (!team || isFull(team) || isOver(team)) throw new Refusal('There is no team with a free place.')
  // Takes the first stranger who has no seat there yet, so there must be more strangers than a
  // team has places.
  const friend = strangers.find(({ id }) => !team.seats.some(({ who }) => who.id === id))!
  // In a fixed recharge one payment settles the seat; with a deposit a paying friend has paid just
  // the first part.
  team.seats.push({ who: friend, paid: !isPaying ? 'nothing' : team.activity === fixedRecharge ? 'all' : 'first' })
}

/**
 * The ids follow the position in the list: the first is 7000, the fifth 7004. `kickUser` finds a
 * seat by this id.
 */
const strangers = others.map((person, index) => ({ ...person, id: 7000 + index }))

action('Teams and bargains', 'joinTeam', 'A friend joins the newest team', () => befriend(true))
action('Teams and bargains', 'takePlace', 'A friend takes a place there, and doesn’t pay', () => befriend(false))
action('Teams and bargains', 'endTeams', 'Teams run out of time', () => {
  for (const team of teams) team.ends = inHours(-0.01)
  currentTeams()
})
action('Teams and bargains', 'switchTeams', 'Teams with a fixed recharge, with a deposit, or none', () => {
  // Goes round in a circle: fixed recharge, deposit, none, and fixed recharge again. Teams that
  // exist keep the activity they were opened with.
  running.activity =
    running.activity === fixedRecharge ? withDeposit : running.activity === withDeposit ? undefined : fixedRecharge
  return running.activity ? `Activity ${running.activity.id}` : 'There is no activity.'
})

/**
 * `ids` are positions in `strangers`, not their ids: [0, 4] seats the people 7000 and 7004. The
 * highest position used below is 9, so the list needs at least ten people.
 */
const strange = (activity: Activity, rule: Rule, ids: number[], hours: number): Team => ({
  id: nextTeamId(),
  activity,
  rule,
  seats: ids.map(id => ({ who: strangers[id]!, paid: rule.beforemoney === rule.doormoney ? 'all' : 'first' })),
  ends: inHours(hours),
})

atStart(() => {
  teams.push(
    strange(fixedRecharge, fixedRecharge.rules[0]!, [0, 4], 2.6),
    strange(withDeposit, withDeposit.rules[0]!, [5, 6], 1.7),
    strange(withDeposit, withDeposit.rules[1]!, [8, 9, 2], 30),
  )
})

const offer = { groupid: withDeposit.id, ruleid: 622 }
link(
  'Teams and bargains',
  'Open a team (once they are those with a deposit)',
  appPage('pagesActivities/groupBooking/openDetail', offer),
)
// The id is written out, so the link needs a team with id 8101. Changing how ids are handed out,
// or the order in which teams are pushed at the start, can break it.
link(
  'Teams and bargains',
  'A friend’s team',
  appPage('pagesActivities/groupBooking/joinDetail', { teamid: 8101, groupid: fixedRecharge.id }),
)
link('Teams and bargains', 'Open teams to join', appPage('pagesActivities/groupBooking/join'))
