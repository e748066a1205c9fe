/*
 * Checks how recharge offers become tiers and what a typed amount brings. `read` builds tiers from
 * raw records, and `tierFor` then picks one and multiplies what stacks.
 */
import { expect, it } from 'vitest'
import type { RechargeTier, Sent } from '@/types'
import { giftText, readTiers, tierFor } from './tiers'

const read = (...records: Sent<RechargeTier>[]) => readTiers(records as RechargeTier[])

const stacking: Sent<RechargeTier> = {
  re_charge_money: '500',
  threshold: 500,
  sendmoney: 20,
  detail: '每充500元送20元(叠加)',
  addsss: [
    { type: 0, name: '余额', number: 20, isover: true },
    { type: 2, name: '洗车券:', number: 1, isover: true },
    { type: 1, name: '积分', number: 100 },
  ],
}

it('a larger recharge without a bonus of its own brings the bonus of the smaller one several times', () => {
  // The second record has no `sendmoney`, so it takes 20 yuan twice, as 500 fits into 1000 two
  // times.
  const tiers = read(stacking, { re_charge_money: 1000, threshold: 1000, addsss: [{ type: 0, number: 1 }] })
  expect(tiers.map(({ money, bonus }) => [money, bonus])).toEqual([
    [500, 20],
    [1000, 40],
  ])
})

// The 5000 offer comes first on purpose: the lookup relies on tiers sorted by amount. For 1600,
// 500 fits three times, which gives 60.
it.each([
  [499, undefined],
  [700, 20],
  [1600, 60],
])('a member who recharges enough gets a bonus: for %i yuan, %s on top', (amount, bonus) =>
  expect(tierFor(amount, read({ re_charge_money: 5000, sendmoney: 300 }, stacking))?.bonus).toBe(bonus),
)

it('a member who types an amount gets the first of two equal recharge offers', () => {
  const offers = read({ re_charge_money: 500, detailid: 1 }, { re_charge_money: 500, detailid: 2 })
  expect(tierFor(600, offers)?.detailid).toBe(1)
})

// The points lack `isover`, so they stay at 100 while the other gifts triple.
it('a larger recharge multiplies only those gifts that may add up', () => {
  const { gifts } = tierFor(1600, read(stacking))!
  expect(gifts.map(giftText)).toEqual(['余额:60元', '洗车券:3张', '积分:100分'])
})

// Without a threshold the count is 1, so even 5000 yuan bring 20.
it.each([0, undefined])('a recharge brings its gifts only once if the offer has no minimum: %s', threshold => {
  const [tier] = read({ ...stacking, threshold })
  expect(tier).toMatchObject({ bonus: 20, gifts: [{ number: 20 }, { number: 1 }, { number: 100 }] })
  expect(tierFor(5000, [tier!])?.bonus).toBe(20)
})
