import dayjs from 'dayjs'
import { getUserSign, userSign } from '@/api/appApi'
import type { Sent, SignInPrize } from '@/types'
import { action } from '../control'
import { giftCoupon } from '../couponKinds'
import { COUPON, DRAWS, give, GOODS, MONEY, POINTS, type Present } from '../gifts'
import { on, Refusal, state } from '../kit'
import { member, type Member, memberOf } from '../members'

/** The number, name and icon that each kind of gift has on the page for signing in. */
const kinds: Record<number, { type: number; name: string; icon: string }> = {
  [MONEY]: { type: 1, name: '余额', icon: 'money' },
  [POINTS]: { type: 2, name: '积分', icon: 'star' },
  [DRAWS]: { type: 3, name: '抽奖', icon: 'draw' },
  [COUPON]: { type: 4, name: '优惠券', icon: 'roll' },
  [GOODS]: { type: 5, name: '礼品', icon: 'present' },
}

/** What each day of a streak brings; after the last one it begins anew. */
const plan: (Present & { number: number })[] = [
  { type: POINTS, number: 2 },
  { type: POINTS, number: 5 },
  { type: COUPON, number: 1, coupon: giftCoupon('现磨咖啡') },
  { type: DRAWS, number: 1 },
  { type: MONEY, number: 1 },
  { type: POINTS, number: 10 },
  { type: GOODS, number: 1, name: '途憩出行大礼包' },
]

const signIns = state<Record<number, { day: string; days: number }>>(() => ({}))

const day = (ago = 0) => dayjs().subtract(ago, 'day').format('YYYY-MM-DD')

const hasSignedIn = ({ id }: Member) => signIns[id]?.day === day()

/** For how many days in a row the member has signed in. */
export function streak(who: Member): number {
  const { day: last, days } = signIns[who.id] ?? { days: 0 }
  return last === day() || (last === day(1) && days < plan.length) ? days : 0
}

/** Signs the member in and gives the prize, or nothing if they have done so today. Two pages share this streak. */
export function signIn(who: Member): Sent<SignInPrize>[] | undefined {
  if (hasSignedIn(who)) return undefined
  const days = streak(who) + 1
  signIns[who.id] = { day: day(), days }
  const present = plan[days - 1]!
  give(who, present, '每日签到')
  const { name, icon } = kinds[present.type]!
  return [{ name, number: present.number, icon: `member/sign/${icon}.png` }]
}

on(getUserSign, call => {
  const who = member(call)
  const signDay = streak(who)
  return {
    isSign: hasSignedIn(who) ? (signDay === plan.length ? 3 : 2) : 1,
    signDay,
    perfectTypeList: plan.map(({ type, number }, index) => ({
      id: index + 1,
      day: index + 1,
      proid: 40 + index,
      type: type === GOODS ? 2 : 1,
      rule: [{ type: kinds[type]!.type, number }],
    })),
  }
})

on(userSign, call => {
  const who = member(call)
  if (Number(call.data.vcardid) !== who.cardid) throw new Refusal('会员卡不存在')
  if (!signIn(who)) throw new Refusal('今日已签到')
  return null
})

action('Points', 'keepStreak', 'The demo member has signed in on the last six days', ({ phone = '13800000001' }) => {
  signIns[memberOf(phone)!.id] = { day: day(1), days: plan.length - 1 }
})
