/*
 * Answers the three requests behind a collect link, by which a member picks up a set of benefits
 * in one go. The link's id leads to its benefits, rules and limits, and an unknown id ends in a
 * refusal. The page's check and the collecting itself share one calculation of the limits, so that
 * they can't disagree. A collection is noted per member and link in shared state, which closes the
 * link to that member for the rest of the day and lowers the surplus shown to everybody.
 */
import dayjs from 'dayjs'
import { findUserReceive, immediatelyCoupon, immediatelyReceive } from '@/api/appApi'
import type { LinkBenefit, LinkLimits, LinkRules, Sent } from '@/types'
import { link, printedCode } from '../control'
import { fuelCoupon, GOODS as GOODS_COUPON, RATE, rule } from '../couponKinds'
import { DAY } from '../coupons'
import { COUPON, give, GOODS, MONEY, POINTS, type Present } from '../gifts'
import { answer, type Call, on, Refusal, state } from '../kit'
import { member } from '../members'

interface Benefit {
  shown: Sent<LinkBenefit>
  present?: Present
}

interface CollectLink {
  id: number
  /** What its link on /sandbox says. */
  title: string
  benefits: Benefit[]
  rules: Sent<LinkRules>
  /** Takes the place of the member's own limits: with `dayReceive: false`, nobody can collect anything today. */
  limits?: Sent<LinkLimits>
}

/** How the link numbers its gifts. */
const kinds: Record<number, number> = { [COUPON]: 1, [POINTS]: 2, [MONEY]: 3, [GOODS]: 6 }

/**
 * A coupon is shown with its name and validity, anything else with just a name, which falls back
 * to the number: 50 points become `giftType` 2 with `giftName` '50'. The present itself stays
 * beside it for `give`.
 */
function benefit(present: Present): Benefit {
  const { type, number = 1, name = String(number), coupon } = present
  const { name: couponName, use_time: useTime, useEndTime } = coupon ?? {}
  const giftType = kinds[type]
  const shown = coupon
    ? { giftType, couponName, couponNumber: number, usetype: useTime ? 2 : 1, usableTime: 0, useTime, useEndTime }
    : { giftType, giftName: name }
  return { shown, present }
}

const fuel = benefit({
  type: COUPON,
  number: 2,
  coupon: { ...fuelCoupon(200, 20), name: '加油满200减20元', isgive: 1, use_time: 30 * DAY },
})
const nextMonth = dayjs().add(1, 'month').format('YYYY-MM-DD')
const drinks = benefit({
  type: COUPON,
  coupon: {
    pattern: GOODS_COUPON,
    name: '便利店8.5折券',
    rules: [rule(RATE, 30, 8.5)],
    useEndTime: `${nextMonth} 23:59:59`,
  },
})

const links: CollectLink[] = [
  {
    id: 1,
    title: 'Collect link: open',
    benefits: [
      fuel,
      drinks,
      benefit({ type: POINTS, number: 50 }),
      benefit({ type: MONEY, number: 5 }),
      benefit({ type: GOODS, name: '车载香薰' }),
    ],
    rules: {
      surplusNum: 368,
      receiveRule: '每位会员每天可领取一次。',
      validPeriod: `${dayjs().format('YYYY-MM-DD')} 至 ${nextMonth}`,
      remark: '优惠券领取后放入卡包，积分与余额即时到账。\n礼品凭码到站内便利店兑换。',
    },
  },
  {
    id: 2,
    title: 'Collect link: used up for today',
    benefits: [drinks, benefit({ type: POINTS, number: 20 })],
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
/**
 * Matches none of the links above, so that opening it leads to the refusal in `find`. A fourth
 * link would need another number here.
 */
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

/**
 * The link's own limits are spread last and so win over the member's. A member who has never
 * collected has no `last`, which differs from today's date and leaves `dayReceive` true.
 */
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
  // The slash keeps link 1 from counting keys that end in 11.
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
  // Has to be the format that `limitsOf` compares with, or the daily limit would not apply.
  collected[key(call, found)] = dayjs().format('YYYY-MM-DD')
  // Benefits without a `present`, like those of link 3, are there just to be shown.
  for (const { present } of found.benefits) if (present) give(member(call), present, '扫码领福利')
  return answer({ msg: '领取成功' })
})
