import type { Member } from './members'
import { type Bill, purse } from './purse'

export const points = purse({
  name: '积分',
  types: {
    earned: 1,
    recharged: 2,
    campaign: 3,
    given: 4,
    spent: 5,
    certified: 6,
    survey: 7,
    refunded: 8,
    expired: 99,
  },
})

/** For meals and goods the rules promise one point for each whole yuan. */
export function rewardPayment(owner: Member, amount: number, { orderno, title }: Bill) {
  const earned = Math.floor(amount)
  if (earned) points.change(owner, earned, 'earned', title, { orderno })
}
