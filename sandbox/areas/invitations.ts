/*
 * Runs two invitation programmes: 'gifts', which rewards both sides with coupon packs, and 'app',
 * which pays the inviter points. A shared link or code leads to /get-app, which notes whose
 * invitation the visitor follows; the whenInvited handlers then pay out when a friend has come. A
 * hook on payments adds the packs for a friend's first large enough order. The entries in invited
 * carry each friend's stage, and received keeps the packs given, which the counts and lists read.
 */
import dayjs from 'dayjs'
import {
  getInvitationDetails,
  getInvitationGive,
  getInvitationRecordCount,
  getInvitationRecordDetails,
  getMakeInviteCode,
  getUserInvitationDetails,
  saveInvitationRecord,
} from '@/api/appApi'
import { getInviteDetailsApi } from '@/api/lzApi'
import { appPage, link } from '../control'
import { fuelCoupon } from '../couponKinds'
import { COUPON, give } from '../gifts'
import {
  accept,
  codeOf,
  CONSUMED,
  follow,
  FOLLOWS,
  hidden,
  invite,
  invited,
  noteFriend,
  others,
  whenInvited,
} from '../invitations'
import { answer, atStart, type Call, folder, on, page, picture, Refusal, state } from '../kit'
import { member, type Member, memberOf, members, memberWithId, whenJoined } from '../members'
import { addNetworkCoupon, AMOUNT } from '../networkCoupons'
import { afterPayments } from '../orders'
import { qrCode } from '../pictures/codes'
import { points } from '../points'
import { NEW_FRIEND } from './pastChanges'

const CAMPAIGN = 51
/**
 * The smallest payment that earns the consume packs. It is also sent to the app in the steps, so
 * the rule shown and the rule applied stay the same.
 */
const LEAST = 100

/** The gift packs of the campaign. Each has a coupon that takes `off` yuan off a fuel order of at least `from` yuan. */
const packs = {
  share: { name: '分享大礼包', from: 150, off: 8 },
  register: { name: '好友注册大礼包', from: 250, off: 15 },
  consume: { name: '好友消费大礼包', from: 350, off: 25 },
}

/**
 * A log of packs beside the coupons themselves. It also tells whether an inviter has had the share
 * pack, so a pack given without bring would be missed there.
 */
const received = state<{ owner: Member; pack: keyof typeof packs; remark: string }[]>(() => [])

/**
 * Gives the pack's coupon and logs it in one go, newest first. For 'share' that is a coupon of 8
 * yuan off from 150.
 */
function bring(owner: Member, pack: keyof typeof packs, remark: string) {
  const { name, from, off } = packs[pack]
  give(owner, { type: COUPON, coupon: fuelCoupon(from, off) }, name)
  received.unshift({ owner, pack, remark })
}

const steps = [{ type: 1 }, { type: 2 }, { type: '3' }, { type: 4, consume: LEAST }]

// The dates move with today, from 12 days ago to 48 days ahead, so the campaign is always running.
on(getInvitationDetails, () => ({
  id: CAMPAIGN,
  startTime: dayjs().subtract(12, 'day').format('YYYY-MM-DD'),
  endTime: dayjs().add(48, 'day').format('YYYY-MM-DD'),
  illustrate: '每成功邀请一位好友，双方各得加油优惠券礼包一份，礼包自动放入我的卡券，多邀多得。',
  typeList: steps,
}))

const friendsOf = (owner: Member, programme: 'gifts' | 'app') =>
  invited.filter(entry => entry.inviter === owner && entry.programme === programme)

/** The id by which links and codes of the campaign name the member who invites. */
const recordOf = ({ id }: Member) => 9000 + id

/**
 * Member 1 gets a code that leads to /get-app?record=9001. The folder below turns the record back
 * into the member with the same recordOf.
 */
const codeFor = (owner: Member, { origin }: Call) => qrCode(`${origin}/get-app?record=${recordOf(owner)}`)

on(saveInvitationRecord, call => {
  const owner = member(call)
  if (Number(call.data.invitationid) !== CAMPAIGN) throw new Refusal('活动不存在或已结束')
  invite({ inviter: owner, programme: 'gifts' })
  // recordid must come from recordOf, the same number that the code carries, so that link and code
  // name the same member.
  const query = { userid: owner.id, recordid: recordOf(owner), id: CAMPAIGN }
  return answer({
    brCode: codeFor(owner, call),
    data: {
      title: `${owner.nickname}送你一份“荐”面礼`,
      bewrite: '新人大礼包，注册即领',
      link: call.origin + appPage('pagesMember/invite/receive', query),
      picture: picture('banner', 'welfare'),
    },
  })
})

on(getInvitationRecordCount, call => {
  const owner = member(call)
  // Counts packs, not friends: one friend who registers and then spends enough brings the inviter
  // two, besides the share pack.
  const gifts = received.filter(gift => gift.owner === owner).length
  return answer({ invite: codeOf(owner), data: { cover: friendsOf(owner, 'gifts').length, value: gifts } })
})

on(getInvitationRecordDetails, call =>
  friendsOf(member(call), 'gifts').map(({ friend, stage }) => ({
    img: friend.headImg,
    name: friend.nickname,
    phone: hidden(friend.phone),
    status: stage,
  })),
)

on(getInvitationGive, call => {
  const owner = member(call)
  return received
    .filter(gift => gift.owner === owner)
    .map(({ pack, remark }) => ({ data: packs[pack].name, number: 1, remark }))
})

on(getUserInvitationDetails, () => ({
  value_m: 35,
  value_s: 5,
  value_r: '10',
  value_c: 20,
  rules: [{ type: 1 }, { type: 4, consume: LEAST }],
  typeList: steps,
}))

on(getMakeInviteCode, call => {
  const inviter = memberWithId(call.data.id)
  if (!inviter) throw new Refusal('邀请已失效')
  // This request comes from a friend who has opened the link, so the member has shared it.
  const isFirst = !received.some(({ owner, pack }) => owner === inviter && pack === 'share')
  // The share pack comes once per inviter. A second friend who opens the link finds it in received
  // and brings no further one.
  if (isFirst) bring(inviter, 'share', '分享活动')
  return answer({ code: codeFor(inviter, call), name: inviter.nickname })
})

// Both sides get the same pack, with different remarks. The friend must be a member by now, since
// memberOf is taken to find one by phone.
whenInvited.gifts = ({ inviter, friend }) => {
  bring(inviter, 'register', `好友${friend.nickname}注册`)
  bring(memberOf(friend.phone)!, 'register', '新人注册')
}

afterPayments.push(({ owner, amount }) => {
  const entry = invited.find(({ friend, programme }) => friend === owner && programme === 'gifts')
  // A payment of exactly 100 counts. If a friend pays 60, then 120, then 200, the first is passed
  // over, the second brings the packs, and the third stops at the CONSUMED stage.
  if (!entry || entry.stage === CONSUMED || amount < LEAST) return
  // The stage is what keeps the packs from being given again, so it has to be set with them.
  entry.stage = CONSUMED
  bring(entry.inviter, 'consume', `好友${owner.nickname}消费`)
  bring(owner, 'consume', '首次消费')
})

const REWARD = 80

whenInvited.app = ({ inviter }) => points.change(inviter, REWARD, 'campaign', NEW_FRIEND)

on(getInviteDetailsApi, call => {
  const owner = member(call)
  invite({ inviter: owner, programme: 'app' })
  const friends = friendsOf(owner, 'app')
  // Friends who merely follow a link are listed below with status 0 and no name, but aren't
  // counted. With three others, invites is 3 and integral is 240.
  const invites = friends.filter(({ stage }) => stage !== FOLLOWS).length
  const records = friends.map(({ friend, time, stage }) => ({
    createTime: time,
    ...(stage === FOLLOWS
      ? { status: 0 }
      : { status: 1, inviteAvatar: friend.headImg, inviteNickname: friend.nickname, invitePhone: friend.phone }),
  }))
  return { count: { invites, integral: invites * REWARD }, page: page(records, call.data) }
})

/** The coupons of new members, for their first day. */
whenJoined.push(friend => {
  // The coupons end with the current day, so a member who joins late in the evening has them for
  // just a few hours.
  const today = dayjs().format('YYYY-MM-DD 23:59:59')
  for (const [name, value] of [
    ['便利店券', 3],
    ['特产优惠券', 10],
    ['咖啡优惠券', 5],
    ['餐饮优惠券', 15],
  ] as const)
    addNetworkCoupon(friend, { name, type: AMOUNT, value }, today)
})

/** Where members' links and codes lead: who registers next has come by them. */
folder('/get-app', (_, { data: { i, record } }: Call) => {
  // Links of the app programme carry the member's code in i, those of the gift campaign a record
  // number. Both are compared as text, so 9002 has to match "9002".
  const inviter = members().find(other => other.memberCode === i || String(recordOf(other)) === record)
  if (inviter) follow({ inviter, programme: record ? 'gifts' : 'app' })
  // The visitor is sent on to the page even if nobody matches the code; then no inviter is noted.
  return { type: 'text/plain', body: '', location: appPage('pagesLz/share/detail') }
})

/**
 * recordid has to equal recordOf for member 1, which is 9000 + 1.
 */
const welcome = { userid: 1, recordid: 9001, id: CAMPAIGN }
link('Invitations', 'The gift that a friend shares', appPage('pagesMember/invite/receive', welcome))
link('Invitations', 'The coupons of new members', appPage('pagesLz/share/detail'))

atStart(() => {
  const owner = memberOf('13800000001')!
  // One friend is noted for each NEW_FRIEND entry in the points history, at that entry's time, so
  // that the friends listed agree with the points received. There must be an entry in others for
  // each of them, and the one at index 7 is used separately for a friend who only follows.
  const times = points.history(owner).flatMap(({ name, time }) => (name === NEW_FRIEND ? time : []))
  times.reverse().forEach((time, index) => noteFriend({ inviter: owner, programme: 'app' }, others[index]!, { time }))
  noteFriend({ inviter: owner, programme: 'app' }, others[7]!, { stage: FOLLOWS })
  const second = memberOf('13800000002')!
  accept({ inviter: owner, programme: 'gifts' }, second)
})
