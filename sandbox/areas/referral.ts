/*
 * Keeps track of what members earn by inviting friends. `inviteNow` records who came through whom;
 * when a friend's order is paid, the hook in `afterPayments` adds rewards for the inviter and, if
 * they are money, for the inviter's own inviter. Rewards wait in the shared `rewards` list until
 * the control settles them, and only then does `give` hand them out. The pages read that list
 * through `standing`, which leaves out unsettled rewards of refunded orders.
 */
import dayjs from 'dayjs'
import {
  getDistributorUser,
  getMyBenefits,
  getMyInvitation,
  getWechatDistributorPromotionPage,
  inviteNow,
  myPromotion,
} from '@/api/appApi'
import type { ReferralActivity, Sent } from '@/types'
import { roundMoney } from '@/utils/money'
import { action, appPage, link } from '../control'
import { give, MONEY, type Present } from '../gifts'
import {
  accept,
  codeOf,
  CONSUMED,
  hidden,
  invite,
  invited,
  type Invited,
  noteFriend,
  others,
  REGISTERED,
} from '../invitations'
import { atStart, on, page, Refusal, state } from '../kit'
import { card } from '../memberCard'
import { member, type Member, memberOf, members } from '../members'
import { afterPayments, type Order } from '../orders'
import { points } from '../points'
import { activities, type Activity, ANYTHING, kinds, RECHARGING } from '../referralActivities'
import { daysAgo, timeText } from '../times'
import { REFERRAL } from './pastChanges'

const find = (id: unknown) => activities.find(activity => activity.id === Number(id))

/**
 * Without an id, the friends from all the referral activities count.
 */
const friendsOf = (owner: Member, id?: unknown) =>
  invited.filter(
    ({ inviter, programme, activity }) =>
      inviter === owner && programme === 'referral' && (!id || activity === Number(id)),
  )

function recordOf(owner: Member, activity: Activity): Sent<ReferralActivity> {
  const { id, name, describe, img, endtime, status, rewards } = activity
  // The keys are the numbers of the reward kinds: an activity with rewards 1 and 2 sends "1,2".
  const giveType = Object.keys(rewards).join()
  return { id, name, describe, img, endtime, status, giveType, numbeOfNewRecruits: friendsOf(owner, id).length }
}

on(getWechatDistributorPromotionPage, call => {
  const owner = member(call)
  const { mode } = call.data
  // Without a mode, the member gets the activities that have brought them at least one friend.
  const chosen = activities.filter(activity =>
    mode === undefined ? friendsOf(owner, activity.id).length : activity.mode === Number(mode),
  )
  return {
    banner: [{ index: 'referral/banner1.png' }, { index: 'referral/banner2.png' }],
    promotion: chosen.map(activity => recordOf(owner, activity)),
  }
})

on(getDistributorUser, call => (find(call.data.id) ? { id: member(call).id } : null))

on(inviteNow, call => {
  const owner = member(call)
  const { proid, invitationCode } = call.data
  const activity = find(proid)
  if (!activity || activity.status) throw new Refusal('活动不存在或已结束')
  const inviter = members().find(other => codeOf(other) === invitationCode)
  // An unknown code is no error: the member then has no inviter but still gets an invitation code
  // of their own below.
  if (inviter) accept({ inviter, programme: 'referral', activity: activity.id }, owner)
  invite({ inviter: owner, programme: 'referral', activity: activity.id })
  const { name, describe, img, mode, more, endtime } = activity
  // The activities give their end in seconds or in milliseconds. Below 1e11 it must be seconds:
  // 1700000000 becomes 1700000000000, while a value that is already that large stays as it is.
  const ends = Number(endtime) < 1e11 ? Number(endtime) * 1000 : Number(endtime)
  return {
    mode: String(mode),
    popularize: JSON.stringify({ banner: mode === RECHARGING ? { background: 'referral/banner2.png' } : {} }),
    starttime: dayjs().subtract(20, 'day').format('YYYY-MM-DD 00:00:00'),
    endtime: dayjs(ends).format('YYYY-MM-DD 23:59:59'),
    settlementCycle: 24,
    title: name,
    describe,
    img,
    invitationCode: codeOf(owner),
    ...more,
  }
})

interface Reward {
  owner: Member
  entry: Invited
  /** 1: for what a friend of the member has bought. 2: for what a friend of that friend has bought. */
  grade: 1 | 2
  /**
   * The key in the activity's `rewards`, which the pages ask for: 1 points, 2 money, 3 gifts, 4
   * coupons, 5 draws. It differs from `present.type`, the type that `give` needs; `kinds` leads
   * from one to the other.
   */
  kind: number
  present: Present
  time: string
  isSettled?: boolean
  /** The order that has brought the reward. If it is refunded before the reward is settled, the member gets nothing. */
  order?: Order
}

/** The rewards for what friends have bought, the newest first. */
const rewards = state<Reward[]>(() => [])
/**
 * A settled reward stays even if its order is refunded later, since the member already has the
 * present. An unsettled one counts only while its order is paid.
 */
const standing = () => rewards.filter(({ isSettled, order }) => isSettled || !order || order.state === 'paid')

/**
 * An activity for certain goods takes just orders of that kind. Otherwise ANYTHING takes every
 * order, RECHARGING takes top-ups and team recharges, and the remaining modes take whatever is
 * neither of these.
 */
const counts = ({ mode, goods }: Activity, { kind }: Order) =>
  goods ? kind === goods : mode === ANYTHING || (mode === RECHARGING) === (kind === 'topUp' || kind === 'team')

/** The inviter's own invitation, if any, to whichever activity. If a reward is money, its sender gets half as much. */
const inviterOf = ({ inviter }: Invited) =>
  invited.find(({ friend, programme }) => friend === inviter && programme === 'referral')

afterPayments.push(order => {
  for (const entry of invited.filter(({ friend }) => friend === order.owner)) {
    const activity = find(entry.activity)
    if (entry.programme !== 'referral' || !activity || !counts(activity, order)) continue
    // Set again with each order that counts. Later orders bring rewards too, not just the friend's
    // first.
    entry.stage = CONSUMED
    for (const [kind, present] of Object.entries(activity.rewards)) {
      // Both grades share the entry, so the second inviter's record also names the friend who has
      // bought, together with the member in between.
      const reward = { entry, kind: Number(kind), time: timeText(), order }
      const brought = { type: kinds[kind as never]!, ...present(order.amount) }
      rewards.unshift({ ...reward, owner: entry.inviter, grade: 1, present: brought })
      const second = inviterOf(entry)
      // Other presents stop at the direct inviter. From a reward of 5 in money, the second inviter
      // gets 2.5; the chain goes no further.
      if (second && brought.type === MONEY) {
        const half = { ...brought, number: roundMoney(brought.number! / 2) }
        rewards.unshift({ ...reward, owner: second.inviter, grade: 2, present: half })
      }
    }
  }
})

action('Invitations', 'settleRewards', 'What friends have brought is settled', () => {
  for (const reward of standing()) {
    if (reward.isSettled) continue
    // The mark keeps a second run from giving the present again. The time becomes that of the
    // settlement, which is the one that `getMyBenefits` shows.
    Object.assign(reward, { isSettled: true, time: timeText() })
    give(reward.owner, reward.present, REFERRAL)
  }
})

/**
 * A present without a number counts as one piece.
 */
const numberOf = ({ present }: Reward) => present.number ?? 1

on(myPromotion, call => {
  const owner = member(call)
  const { proid } = call.data
  const friends = friendsOf(owner, proid)
  const own = standing().filter(reward => reward.owner === owner && (!proid || reward.entry.activity === Number(proid)))
  // Inside this handler `on` counts the friends who came on one day and hides the imported
  // function. It compares the start of the text, so the times must begin with YYYY-MM-DD.
  const on = (daysAgo: number) => {
    const day = dayjs().subtract(daysAgo, 'day').format('YYYY-MM-DD')
    return friends.filter(({ time }) => time.startsWith(day)).length
  }
  // Both grades go into the sum. Unsettled money of 10 and 5.5 makes a `treatMoney` of 15.5 and
  // leaves `totalMoney` unchanged.
  const sum = (kind: number, settled: boolean) =>
    roundMoney(
      own
        .filter(reward => reward.kind === kind && !!reward.isSettled === settled)
        .reduce((total, reward) => total + numberOf(reward), 0),
    )
  return {
    totalNumber: friends.length,
    todayIsQuantity: on(0),
    yesterdayIsQuantity: on(1),
    totalIntegral: sum(1, true),
    treatIntegral: sum(1, false),
    totalMoney: sum(2, true),
    treatMoney: sum(2, false),
    totalGift: sum(3, true),
    treatGift: sum(3, false),
    totalCoupon: sum(4, true),
    treatCoupon: sum(4, false),
    totalLuck: sum(5, true),
    treatLuck: sum(5, false),
  }
})

const friendRecord = ({ friend, inviter }: Invited, time?: string) => ({
  img: friend.headImg,
  name: friend.nickname,
  phone: hidden(friend.phone),
  time,
  inviteUserName: inviter.nickname,
  inviteUserPhone: hidden(inviter.phone),
})

on(getMyInvitation, call => {
  const owner = member(call)
  const { grade, proid } = call.data
  const friends = friendsOf(owner, proid)
  // For grade 2, proid narrows the friends in between, not the activity through which these have
  // invited others.
  const found =
    Number(grade) === 2
      ? invited.filter(
          ({ inviter, programme }) => programme === 'referral' && friends.some(({ friend }) => friend === inviter),
        )
      : friends
  const records = found.map(entry => ({
    ...friendRecord(entry, entry.time),
    status: entry.stage === CONSUMED ? 1 : 0,
  }))
  return page(records, call.data)
})

on(getMyBenefits, call => {
  const owner = member(call)
  const { type, grade, status } = call.data
  // A status of 1 asks for settled rewards; any other value, or none, asks for those still
  // waiting.
  const found = standing().filter(
    reward =>
      reward.owner === owner &&
      reward.kind === Number(type) &&
      reward.grade === Number(grade) &&
      !!reward.isSettled === (Number(status) === 1),
  )
  return page(
    found.map(reward => ({
      ...friendRecord(reward.entry, reward.isSettled ? reward.time : undefined),
      num: numberOf(reward),
    })),
    call.data,
  )
})

const shared = { id: 311, invitationCode: 'YQ80001' }
link('Invitations', 'An activity that a friend shares', appPage('pagesMember/distribution/activity', shared))

atStart(() => {
  const [owner, colleague] = [memberOf('13800000001')!, memberOf('13800000002')!]
  // The past rewards are made from the referral entries in the histories of the points and the
  // card, so that the totals here agree with those accounts.
  const settled = [
    ...points.history(owner).map(change => ({ ...change, kind: 1 })),
    ...card.history(owner).map(change => ({ ...change, kind: 2 })),
  ].filter(({ name }) => name === REFERRAL)

  noteFriend({ inviter: owner, programme: 'referral', activity: 301 }, colleague, {
    time: daysAgo(80),
    stage: CONSUMED,
  })
  others.forEach((friend, index) => {
    // The first ten friends came 70 to 61 days ago and have bought something. The others have
    // merely registered, the last of them one day ago.
    const isOld = index < 10
    noteFriend({ inviter: owner, programme: 'referral', activity: index % 3 ? 301 : 311 }, friend, {
      time: daysAgo(isOld ? 70 - index : others.length - index),
      stage: isOld ? CONSUMED : REGISTERED,
    })
  })
  const friends = friendsOf(owner).filter(({ stage }) => stage === CONSUMED)
  rewards.push(
    ...settled.map(({ kind, amount, time }, index): Reward => {
      // Deals the rewards out in turn: with eleven friends, the twelfth reward goes to the first
      // friend again. The list must not be empty, and the colleague noted above as CONSUMED sees
      // to that.
      const entry = friends[index % friends.length]!
      return { owner, entry, grade: 1, kind, present: { type: kinds[kind]!, number: amount }, time, isSettled: true }
    }),
  )
  // The colleague is a friend of the owner, so this friend gives the owner an entry of grade 2.
  noteFriend({ inviter: colleague, programme: 'referral', activity: 311 }, others[4]!, {
    time: daysAgo(2),
  })
})
