import dayjs from 'dayjs'
import { findUserReceive, immediatelyCoupon, immediatelyReceive } from '@/api/appApi'
import type { Coupon, LinkBenefit, LinkLimits, LinkRules, Sent } from '@/types'
import { roundMoney } from '@/utils/money'
import { link, printedCode } from '../control'
import { addCoupon } from '../coupons'
import { addGift, GOODS } from '../gifts'
import { answer, type Call, on, Refusal, state } from '../kit'
import { member, type Member } from '../members'
import { CAMPAIGN, changePoints } from '../points'
import { purse } from './memberCode'

interface Benefit {
  shown: Sent<LinkBenefit>
  give?: (owner: Member) => void
}

interface CollectLink {
  id: number
  /** What its link on /sandbox says. */
  title: string
  benefits: Benefit[]
  rules: Sent<LinkRules>
  /** What it demands of everybody; the limit of one a day comes on top. */
  limits?: Sent<LinkLimits>
}

const HOUR = 3_600_000

function couponBenefit(name: string, number: number, fields: Omit<Sent<Coupon>, 'ucid'>, validity = {}): Benefit {
  return {
    shown: {
      giftType: 1,
      couponName: name,
      couponNumber: number,
      usetype: 2,
      usableTime: 0,
      useTime: 720 * HOUR,
      ...validity,
    },
    give: owner => void addCoupon(owner, { name, couponNum: number, ...fields }),
  }
}

const points = (number: number): Benefit => ({
  shown: { giftType: 2, giftName: String(number) },
  give: owner => changePoints(owner, number, CAMPAIGN, '扫码领福利'),
})

const money = (number: number): Benefit => ({
  shown: { giftType: 3, giftName: String(number) },
  give: owner => void (purse(owner).wallet = roundMoney(purse(owner).wallet + number)),
})

const gift = (name: string): Benefit => ({
  shown: { giftType: 6, giftName: name },
  give: owner => void addGift(owner, GOODS, { giftname: name, detail: '扫码领福利' }),
})

const fuel = couponBenefit('加油满200减20元', 2, {
  pattern: 1,
  isgive: 1,
  rules: [{ type: 1, pattern: 1, useMount: 200, subMount: 20 }],
})
const nextMonth = dayjs().add(1, 'month')
const drinks = couponBenefit(
  '便利店8.5折券',
  1,
  { pattern: 2, rules: [{ type: 2, pattern: 2, useMount: 30, subMount: 8.5 }] },
  { usetype: 1, useEndTime: nextMonth.format('YYYY-MM-DD') },
)

const links: CollectLink[] = [
  {
    id: 1,
    title: 'Collect link: open',
    benefits: [fuel, drinks, points(50), money(5), gift('车载香薰')],
    rules: {
      surplusNum: 368,
      receiveRule: '每位会员每天可领取一次。',
      validPeriod: `${dayjs().format('YYYY-MM-DD')} 至 ${nextMonth.format('YYYY-MM-DD')}`,
      remark: '优惠券领取后放入卡包，积分与余额即时到账。\n礼品凭码到站内便利店兑换。',
    },
  },
  {
    id: 2,
    title: 'Collect link: used up for today',
    benefits: [drinks, points(20)],
    rules: { surplusNum: '12', receiveRule: '每天限量100份，先到先得。' },
    limits: { dayReceive: false },
  },
  {
    id: 3,
    title: 'Collect link: conditions not met',
    benefits: [
      { shown: { giftType: 4, giftName: '超级会员月卡' } },
      { shown: { giftType: 5, giftName: '铂金会员' } },
      { shown: { giftType: 7, giftName: '司机之家体验包' } },
    ],
    rules: { surplusNum: 0, remark: '仅限认证货车司机领取。' },
    limits: { memberReceive: false },
  },
]
const UNKNOWN = 4

for (const { id, title } of [...links, { id: UNKNOWN, title: 'Collect link: unknown' }])
  link('Coupons', title, printedCode('pagesActivities/rollLink/index', { id }))

/** On which day each member last collected which link. */
const collected = state<Record<string, string>>(() => ({}))

const find = (id: unknown) => {
  const found = links.find(known => known.id === Number(id))
  if (!found) throw new Refusal('该福利链接不存在或已失效')
  return found
}

const key = (call: Call, { id }: CollectLink) => `${member(call).id}/${id}`

function limitsOf(call: Call, found: CollectLink) {
  const last = collected[key(call, found)]
  return {
    countReceive: true,
    dayReceive: last !== dayjs().format('YYYY-MM-DD'),
    memberReceive: true,
    totalReceiveNumber: true,
    isReceive: !!last,
    ...found.limits,
  }
}

on(immediatelyCoupon, call => {
  const { id, benefits, rules } = find(call.data.id)
  const taken = Object.keys(collected).filter(key => key.endsWith(`/${id}`)).length
  return answer({
    data: benefits.map(({ shown }) => shown),
    ...rules,
    surplusNum: Math.max(0, Number(rules.surplusNum) - taken),
  })
})

on(findUserReceive, call => limitsOf(call, find(call.data.urlId)))

on(immediatelyReceive, call => {
  const found = find(call.data.id)
  const { dayReceive, memberReceive } = limitsOf(call, found)
  if (!memberReceive) throw new Refusal('对不起您不符合领取条件')
  if (!dayReceive) throw new Refusal('已达领取上限')
  collected[key(call, found)] = dayjs().format('YYYY-MM-DD')
  for (const { give } of found.benefits) give?.(member(call))
  return answer({ msg: '领取成功' })
})
