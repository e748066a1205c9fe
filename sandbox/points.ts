import dayjs from 'dayjs'
import { state } from './kit'
import type { Member } from './members'

/** Why points come and go, as the service areas number it. */
export const [SPENT_MONEY, RECHARGED, CAMPAIGN, GIVEN, SPENT, REFUNDED, EXPIRED] = [1, 2, 3, 4, 5, 8, 99]

interface Change {
  type: number
  name: string
  number: number
  time: string
  after: number
}

const changes = state<Record<number, Change[]>>(() => ({}))

const samples: [type: number, name: string, number: number][] = [
  [SPENT_MONEY, '餐饮消费', 36],
  [SPENT, '兑换驿站咖啡券', -200],
  [RECHARGED, '会员卡充值', 100],
  [CAMPAIGN, '国庆出行活动', 50],
  [6, '司机认证', 30],
  [SPENT_MONEY, '加油消费', 268],
  [7, '服务区问卷奖励', 20],
  [SPENT, '积分抵现', -120],
  [REFUNDED, '餐饮退款', -36],
  [EXPIRED, '年度清零', -15],
  [GIVEN, '客服补发', 10],
]

/** Every change of a member's points, the newest first. What came before today leads to what they have now. */
export function pointsHistory(owner: Member): Change[] {
  if (changes[owner.id]) return changes[owner.id]!
  let after = Number(owner.integral)
  return (changes[owner.id] = Array.from({ length: after ? 26 : 0 }, (_, index) => {
    const [type, name, number] = samples[index % samples.length]!
    const change = {
      type,
      name,
      number,
      time: dayjs()
        .subtract(1 + index * 9, 'day')
        .format('YYYY-MM-DD HH:mm:ss'),
      after,
    }
    after -= number
    return change
  }))
}

/** Adds points to what a member has, or takes them away; there is no other way to change them. */
export function changePoints(owner: Member, number: number, type: number, name: string) {
  if (!number) return
  const history = pointsHistory(owner)
  const after = Number(owner.integral) + number
  owner.integral = after
  history.unshift({ type, name, number, time: dayjs().format('YYYY-MM-DD HH:mm:ss'), after })
}
