/*
 * Gives the icon, title and amount text for a right of a membership, looked up by its numeric
 * type. Types with an entry in `units` are written as a number and unit, the others as a name and
 * count.
 */
import type { MembershipRight } from '@/types'
import { num } from '@/utils/values'

const kinds: Record<number, { icon: string; title: string }> = {
  1: { icon: 'member/super_a.png', title: '赠送积分' },
  2: { icon: 'member/icon_d.png', title: '赠送余额' },
  3: { icon: 'member/super_b.png', title: '赠送优惠劵' },
  4: { icon: 'member/icon_e.png', title: '赠送抽奖' },
  5: { icon: 'member/icon_f.png', title: '赠送礼品' },
  8: { icon: 'member/super_b.png', title: '赠送优惠劵' },
  9: { icon: 'member/super_b.png', title: '赠送优惠劵' },
  10: { icon: 'member/icon_f.png', title: '赠送礼品' },
}
const units: Record<number, string> = { 1: '积分', 2: '元余额' }

export const rightOf = ({ type }: MembershipRight) => kinds[num(type)] ?? { icon: undefined, title: '' }

export function rightAmount({ type, giftPeriod, number, name = '' }: MembershipRight): string {
  const period = num(giftPeriod) === 2 ? '每月赠送' : '立即获赠'
  const unit = units[num(type)]
  // Type 1 with number 50 and `giftPeriod` 2 gives "每月赠送50积分". Type 3 with the name "券" and number
  // 2 gives "立即获赠券X2" for another period.
  return period + (unit ? `${num(number)}${unit}` : `${name}X${num(number)}`)
}
