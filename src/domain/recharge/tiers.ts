import type { RechargeTier } from '@/types'
import { listOf, num, textOf } from '@/utils/values'

const BALANCE = 0

interface Gift {
  type: number
  name: string
  number: number
  isStacking: boolean
}

/** An amount that members can recharge with a tap, and what it brings. */
export interface Tier {
  id?: RechargeTier['id']
  money: number
  threshold: number
  /** The yuan that the member gets on top of the amount. */
  bonus: number
  detailid?: RechargeTier['detailid']
  remark?: string
  /** True when a typed amount brings the bonus several times: once for each time that `threshold` fits into it. */
  isStacking: boolean
  gifts: Gift[]
}

/** How many times a threshold fits into an amount; 1 without a threshold. */
const times = (amount: number, threshold: number) => (threshold > 0 ? Math.floor(amount / threshold) : 1)

function readTier(record: RechargeTier): Tier {
  const [money, threshold] = [num(record.re_charge_money), num(record.threshold)]
  return {
    id: record.id,
    money,
    threshold,
    bonus: num(record.sendmoney),
    detailid: record.detailid,
    remark: record.remark,
    isStacking: textOf(record.detail).includes('元(叠加)'),
    gifts: listOf(record.addsss).map(({ type, name = '', number, isover }) => {
      const isStacking = isover === true || num(isover) === 1
      return {
        type: num(type, NaN),
        name,
        number: num(number) * (isStacking ? times(money, threshold) : 1),
        isStacking,
      }
    }),
  }
}

const balanceGift = ({ gifts }: Tier) => gifts.find(({ type }) => type === BALANCE)

/**
 * Gives the tiers of an account, the smallest amount first. If the back end sends a tier without a bonus after one
 * whose bonus stacks, the app gives it that bonus, as often as the stacking tier's threshold fits into its amount.
 */
export function readTiers(records?: RechargeTier[]): Tier[] {
  let [step, bonus, followsStacking] = [0, 0, false]
  const tiers = listOf(records).map(readTier)
  tiers.forEach((tier, index) => {
    const gift = balanceGift(tier)
    const before = index ? balanceGift(tiers[index - 1]!) : undefined
    if (before) followsStacking = before.isStacking
    if (gift?.isStacking) [step, bonus] = [tier.threshold, tier.bonus]
    else if (followsStacking && !tier.bonus) tier.bonus = bonus * times(tier.money, step)
  })
  return tiers.sort((one, other) => one.money - other.money)
}

/**
 * The highest tier that a typed amount reaches; if several have the same amount, the first of them. If it `isStacking`,
 * its bonus and its stacking gifts are multiplied by how often `threshold` fits into the typed amount.
 */
export function tierFor(amount: number, tiers: Tier[]): Tier | undefined {
  const reached = tiers.findLast(({ money }) => money <= amount)
  const tier = tiers.find(({ money }) => money === reached?.money)
  if (!tier?.isStacking) return tier
  const count = times(amount, tier.threshold)
  return {
    ...tier,
    bonus: tier.bonus * count,
    gifts: tier.gifts.map(gift => (gift.isStacking ? { ...gift, number: gift.number * count } : gift)),
  }
}

const units = ['元', '分', '张', '次']

/** A gift as a line, such as "积分:100分". */
export function giftText({ type, name, number }: Gift): string {
  const title = name ? textOf(name).replace(/:?$/, ':') : '-'
  return units[type] ? `${title}${number}${units[type]}` : title
}
