/*
 * Gives the first two members a past at the start: changes in their points and cards, and for the
 * first one also in the fuel account and the inner wallet. Each filler hands its samples and the
 * wanted final balance to `recall`, which works out the opening recharge and writes the changes.
 * The list of received gifts comes last, because it takes some of its times from the histories
 * written before.
 */
import dayjs from 'dayjs'
import { roundMoney } from '@/utils/money'
import { giftCoupon } from '../couponKinds'
import { addCoupon } from '../coupons'
import { COUPON, DRAWS, GOODS, MONEY, noteGift, POINTS } from '../gifts'
import { innerWallet } from '../innerWallet'
import { atStart } from '../kit'
import { card, fuelAccount } from '../memberCard'
import { type Member, memberWithId } from '../members'
import { points } from '../points'
import type { About } from '../purse'
import { daysAgo, today } from '../times'

type Sample<Reason> = [reason: Reason, name: string, amount: number, about?: About]
/**
 * A sample with its age in days in front; fractions place it within a day.
 */
type Past<Reason> = [days: number, ...Sample<Reason>]

const ago = (days: number) => dayjs(daysAgo(days))

/**
 * Fills the history of a purse so that it ends with `balance`. The `samples` repeat until there are `count` changes, with
 * `days` between them and the newest of today. `others` come on top, and a first recharge makes up the difference.
 */
function recall<Reason extends string>(
  purse: { change(owner: Member, amount: number, reason: Reason | 'recharged', name: string, about: About): void },
  owner: Member,
  balance: number,
  others: Past<NoInfer<Reason | 'recharged'>>[],
  count: number,
  days: number,
  samples: Sample<NoInfer<Reason | 'recharged'>>[],
) {
  // Index 0 is the newest change. `today` gives hours, hence the division by 24. With 9 days
  // between changes, index 1 is 10 days old and index 2 is 19.
  const repeated = Array.from({ length: count }, (_, index): (typeof others)[number] => [
    index ? 1 + index * days : today(5) / 24,
    ...samples[index % samples.length]!,
  ])
  const past = [...repeated, ...others]
  const later = past.reduce((sum, [, , , amount]) => sum + amount, 0)
  // This recharge has to be older than everything else, or spending would come before it. The
  // oldest sample is 406 days old, from the 46 changes of the inner wallet, so raising a count or
  // an interval must stay below 500.
  past.push([500, 'recharged', '会员卡充值', roundMoney(balance - later)])
  // Sorted by falling age, so the purse receives the changes in the order in which they happened.
  for (const [days, reason, name, amount, about] of past.sort(([one], [other]) => other - one))
    purse.change(owner, amount, reason, name, { time: daysAgo(days), ...about })
}

/**
 * These names also serve to find the changes again in `timesOf`, so both uses must share the same
 * text.
 */
const [SIGN_IN, CAMPAIGN] = ['每日签到', '充值活动奖励']
/** The names under which histories show the rewards for invited friends. */
export const [REFERRAL, NEW_FRIEND] = ['推荐好友奖励', '邀请好友注册']
/**
 * The first reward is 5.4 days old and the next ones 4 days older each: 9.4, 13.4 and so on.
 */
const friends = (count: number, name: string, amount: number) =>
  Array.from({ length: count }, (_, index): Past<'campaign'> => [5.4 + index * 4, 'campaign', name, amount])

/**
 * The 26 samples add up to 272 and the sign-ins to 120. With a balance of 860 and no further past,
 * the first recharge is therefore 860 - 392 = 468.
 */
function fillPoints(owner: Member, balance: number, past: Past<'campaign'>[] = []) {
  const signIns = Array.from({ length: 12 }, (_, index): Past<'campaign'> => [7.2 + index * 3, 'campaign', SIGN_IN, 10])
  recall(points, owner, balance, [...signIns, ...past], 26, 9, [
    ['earned', '餐饮消费', 36],
    ['spent', '兑换驿站咖啡5折券', -200],
    ['recharged', '会员卡充值', 100],
    ['campaign', '自驾出行活动', 50],
    ['certified', '司机认证', 30],
    ['earned', '加油消费', 268],
    ['survey', '服务区问卷奖励', 20],
    ['spent', '积分抵现', -120],
    ['refunded', '餐饮退款', -36],
    ['expired', '年度清零', -15],
    ['given', '客服补发', 10],
  ])
}

/**
 * The amounts follow from the days: 6.4, 11.4 and 25.4.
 */
const commissions = [4, 9, 23].map((days): Past<'given'> => [days, 'given', REFERRAL, 2.4 + days])

/**
 * Four samples cancel out, as 100 pays for 26.5, 35 and 38.5, and 16 changes are four such rounds.
 * A balance of 35 thus needs a first recharge of 30, next to the 5 from the campaign.
 */
const fillCard = (owner: Member, balance: number, past: Past<'given'>[] = []) =>
  recall(card, owner, balance, [[12, 'given', CAMPAIGN, 5], ...past], 16, 17, [
    ['spent', '便利店消费', -26.5],
    ['spent', '洗车服务', -35],
    ['spent', '餐饮消费', -38.5],
    ['recharged', '会员卡充值', 100],
  ])

/** Each recharge is used up before the next one, its gift as well. */
const fillFuelAccount = (owner: Member) =>
  recall(fuelAccount, owner, 275, [], 20, 15, [
    ['recharged', '会员卡充值', 275, { gift: 15 }],
    ['spent', '加油消费', -72],
    ['spent', '加油消费', -118],
    ['spent', '加油消费', -85],
  ])

const [pilaf, chicken] = [
  [
    { goodsName: '羊肉抓饭', quantity: 1 },
    { goodsName: '咸奶茶', quantity: 2 },
  ],
  [{ goodsName: '大盘鸡', quantity: 1 }],
]

/**
 * The changes add up to -55.5, so a balance of 486.2 starts from a recharge of 541.7.
 */
const fillInnerWallet = (owner: Member, balance: number) =>
  recall(innerWallet, owner, balance, [], 46, 9, [
    ['spent', '途憩食堂', -18, { goods: pilaf }],
    ['spent', '途憩食堂', -25.5, { goods: chicken }],
    ['refunded', '途憩食堂退款', 18, { goods: pilaf }],
    ['spent', '途憩食堂', -33, { goods: chicken }],
    ['recharged', '内部钱包充值', 100],
    ['spent', '途憩食堂', -40.5, { goods: pilaf }],
    ['adjusted', '调账', -0.5, { remark: '补扣上月差额' }],
  ])

const timesOf = (changes: { name: string; time: string }[], wanted: string) =>
  changes.filter(({ name }) => name === wanted).map(({ time }) => dayjs(time))

// The purses are filled before any gift is noted; otherwise `timesOf` would find no sign-in or
// campaign reward and those gifts would be left out.
atStart(() => {
  const [first, second] = [memberWithId(1)!, memberWithId(2)!]
  fillPoints(first, 2680, [...friends(12, REFERRAL, 20), ...friends(5, NEW_FRIEND, 80)])
  fillPoints(second, 860)
  fillCard(first, 126.8, commissions)
  fillCard(second, 35)
  fillFuelAccount(first)
  fillInnerWallet(second, 486.2)

  // Each sign-in of 10 points gets a gift of the same number and time, so both lists tell the same
  // story.
  for (const time of timesOf(points.history(first), SIGN_IN).reverse())
    noteGift(first, { type: POINTS, number: 10 }, SIGN_IN, time)
  for (const time of timesOf(card.history(first), CAMPAIGN)) noteGift(first, { type: MONEY, number: 5 }, CAMPAIGN, time)
  noteGift(first, { type: DRAWS }, SIGN_IN, ago(20))
  const coffee = giftCoupon('现磨咖啡')
  // The coupon is really added to the member as well, and the gift keeps what `addCoupon` returns.
  noteGift(first, { type: COUPON, coupon: coffee }, '支付奖励', ago(6), addCoupon(first, coffee))
  noteGift(first, { type: GOODS, name: '车载手机支架' }, SIGN_IN, ago(30)).isTaken = true
  noteGift(first, { type: GOODS, number: 2, name: '天山矿泉水' }, '加油满200元赠送', ago(3))
})
