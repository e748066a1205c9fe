import dayjs from 'dayjs'
import type { Sent, TeamRule } from '@/types'
import { DRAWS, give, MONEY } from './gifts'
import { type Call, Refusal, state } from './kit'
import { card } from './memberCard'
import type { Member } from './members'
import { type Order, orders } from './orders'
import { inHours } from './times'

export interface Rule extends Sent<TeamRule> {
  id: number
  groupnumber: number
  /** How much each member recharges in all, and how much of that with the first payment. */
  doormoney: number
  beforemoney: number
}

export interface Activity {
  id: number
  /**
   * 1: members pay a deposit, and the rest when the team is complete. 2: members pay all at once, and get a bonus even
   * if the team doesn't fill up.
   */
  pattern: 1 | 2
  rules: Rule[]
}

export const fixedRecharge: Activity = {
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

export const withDeposit: Activity = {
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

export const activities = [fixedRecharge, withDeposit]

/** How many yuan each member of a team gets as a bonus if the team has `size` members. */
export const bonusFor = ({ id }: Rule, size: number) => ({ 621: 50, 622: 130 })[id] ?? [0, 15, 15, 25, 35][size]!

interface Seat {
  who: Pick<Member, 'nickname' | 'headImg'> & { id: number }
  /** Missing for people who have no account in the sandbox. */
  owner?: Member
  paid: 'nothing' | 'first' | 'all'
}

export interface Team {
  id: number
  activity: Activity
  rule: Rule
  seats: Seat[]
  ends: string
  isSettled?: boolean
}

/** The newest first. */
export const teams = state<Team[]>(() => [])
export const running = state<{ activity?: Activity }>(() => ({ activity: fixedRecharge }))
const numbers = state(() => ({ last: 8100 }))
export const nextTeamId = () => ++numbers.last

export const isFull = ({ seats, rule }: Team) => seats.length >= rule.groupnumber
export const isOver = ({ ends }: Team) => !dayjs().isBefore(ends)

const sizeOf = ({ seats }: Team) => seats.filter(({ paid }) => paid !== 'nothing').length

/** The bonus for each member of a team. Until the team's time is over, it is the bonus for a full team. */
export const bonusOf = (team: Team) => bonusFor(team.rule, isOver(team) ? sizeOf(team) : team.rule.groupnumber)

/**
 * When a team's time is over, gives the bonus to members who have paid all at once, and puts the deposit on the card of
 * those who haven't paid the rest.
 */
function settle(team: Team) {
  if (team.isSettled || !isOver(team)) return
  team.isSettled = true
  const { activity, rule, seats } = team
  const size = sizeOf(team)
  for (const { owner, paid } of seats) {
    if (!owner) continue
    if (paid === 'first') card.change(owner, rule.beforemoney, 'returned', '拼团定金转余额')
    if (activity !== fixedRecharge || paid !== 'all') continue
    give(owner, { type: MONEY, number: bonusFor(rule, size) }, '拼团红包')
    if (size === rule.groupnumber) give(owner, { type: DRAWS, number: 1 }, '拼团奖励')
  }
}

export const currentTeams = () => {
  teams.forEach(settle)
  return teams
}

export function teamOf(id: unknown): Team {
  const found = currentTeams().find(team => team.id === Number(id))
  if (!found) throw new Refusal('拼团不存在或已取消')
  return found
}

export const [FORMING, FORMED, FAILED] = [1, 2, 3]

export function statusOf(team: Team) {
  if (isFull(team) || (isOver(team) && team.activity === fixedRecharge)) return FORMED
  return isOver(team) ? FAILED : FORMING
}

export const seatOf = ({ seats }: Team, owner: Member) => seats.find(seat => seat.owner === owner)
export const ordersOf = (team: Team, owner: Member) =>
  orders.filter((order): order is Order<'team'> => {
    const isTeam = order.kind === 'team' && (order as Order<'team'>).details.team === team.id
    return isTeam && order.owner === owner
  })

/** A team is listed only once its leader has paid, or while that payment is under way. */
export const hasBegun = (team: Team) => {
  const [{ owner, paid }] = team.seats as [Seat]
  return paid !== 'nothing' || (!!owner && ordersOf(team, owner).some(({ state }) => state === 'paying'))
}

export function openTeam(owner: Member, { groupid, ruleid }: Call['data']): Team {
  const activity = activities.find(
    ({ id, rules }) => id === Number(groupid) || rules.some(({ id }) => id === Number(ruleid)),
  )
  if (!activity || activity !== running.activity) throw new Refusal('活动不存在或已结束')
  const rule = activity.rules.find(({ id }) => id === Number(ruleid)) ?? activity.rules[0]!
  const team: Team = { id: nextTeamId(), activity, rule, seats: [], ends: inHours(4) }
  team.seats.push({ who: owner, owner, paid: 'nothing' })
  teams.unshift(team)
  return team
}

export function joinTeam(owner: Member, teamid: unknown): Team {
  const team = teamOf(teamid)
  if (seatOf(team, owner)) return team
  if (statusOf(team) !== FORMING || isOver(team)) throw new Refusal('来晚了，该团已满员或已结束')
  team.seats.push({ who: owner, owner, paid: 'nothing' })
  return team
}

/** Frees a place for which nothing was paid. If it is the leader's, the team ends. */
export function leaveTeam(team: Team, seat: Seat) {
  if (seat.paid !== 'nothing') return
  const isLeader = seat === team.seats[0]
  if (isLeader) teams.splice(teams.indexOf(team), 1)
  else team.seats.splice(team.seats.indexOf(seat), 1)
}
