import dayjs from 'dayjs'
import { getUserSign, userSign } from '@/api/appApi'
import type { Sent, SignInPrize } from '@/types'
import { action } from '../control'
import * as gifts from '../gifts'
import { on, Refusal, state } from '../kit'
import { member, type Member, memberOf } from '../members'
import { CAMPAIGN, changePoints } from '../points'
import { purse } from './memberCode'

/** What a day can bring, as the app numbers it, and where it lies among the member's gifts. */
const [BALANCE, POINTS, DRAW, COUPON, GIFT] = [1, 2, 3, 4, 5]
const kinds: Record<number, { name: string; icon: string; gift: number }> = {
  [BALANCE]: { name: '余额', icon: 'money', gift: gifts.MONEY },
  [POINTS]: { name: '积分', icon: 'star', gift: gifts.POINTS },
  [DRAW]: { name: '抽奖', icon: 'draw', gift: gifts.DRAWS },
  [COUPON]: { name: '优惠券', icon: 'roll', gift: gifts.COUPON },
  [GIFT]: { name: '礼品', icon: 'present', gift: gifts.GOODS },
}

/** What each day of a streak brings; after the last one it begins anew. */
const plan = [
  { type: POINTS, number: 2 },
  { type: POINTS, number: 5 },
  { type: COUPON, number: 1, name: '签到咖啡券' },
  { type: DRAW, number: 1 },
  { type: BALANCE, number: 1 },
  { type: POINTS, number: 10 },
  { type: GIFT, number: 1, name: '途憩出行大礼包' },
]

const signIns = state<Record<number, { day: string; days: number }>>(() => ({}))

const day = (ago = 0) => dayjs().subtract(ago, 'day').format('YYYY-MM-DD')

const hasSignedIn = ({ id }: Member) => signIns[id]?.day === day()

/** For how many days in a row the member has signed in. */
export function streak(who: Member): number {
  const { day: last, days } = signIns[who.id] ?? { days: 0 }
  return last === day() || (last === day(1) && days < plan.length) ? days : 0
}

/** Both pages to sign in on count the same days; nothing for whoever has done so today. */
export function signIn(who: Member): Sent<SignInPrize>[] | undefined {
  if (hasSignedIn(who)) return undefined
  const days = streak(who) + 1
  signIns[who.id] = { day: day(), days }
  const { type, number, name: giftname } = plan[days - 1]!
  const { name, icon, gift } = kinds[type]!
  gifts.addGift(who, gift, { number, giftname: giftname ?? name, detail: `连续签到第${days}天` })
  if (type === POINTS) changePoints(who, number, CAMPAIGN, '每日签到')
  if (type === BALANCE) purse(who).wallet += number
  return [{ name, number, icon: `member/sign/${icon}.png` }]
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
      type: type === GIFT ? 2 : 1,
      rule: [{ type, number }],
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
