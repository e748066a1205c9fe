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

it('multiplies the bonus of the offer before, if that one stacks and the next has none of its own', () => {
  const tiers = read(stacking, { re_charge_money: 1000, threshold: 1000, addsss: [{ type: 0, number: 1 }] })
  expect(tiers.map(({ money, bonus }) => [money, bonus])).toEqual([
    [500, 20],
    [1000, 40],
  ])
})

it.each([
  [499, undefined],
  [700, 20],
  [1600, 60],
])('for %i yuan there are %s on top', (amount, bonus) =>
  expect(tierFor(amount, read({ re_charge_money: 5000, sendmoney: 300 }, stacking))?.bonus).toBe(bonus),
)

it('gives a typed amount the first of two equal offers', () => {
  const offers = read({ re_charge_money: 500, detailid: 1 }, { re_charge_money: 500, detailid: 2 })
  expect(tierFor(600, offers)?.detailid).toBe(1)
})

it('multiplies only the gifts that stack', () => {
  const { gifts } = tierFor(1600, read(stacking))!
  expect(gifts.map(giftText)).toEqual(['余额:60元', '洗车券:3张', '积分:100分'])
})

it.each([0, undefined])('gives a gift once when the threshold is %s', threshold => {
  const [tier] = read({ ...stacking, threshold })
  expect(tier).toMatchObject({ bonus: 20, gifts: [{ number: 20 }, { number: 1 }, { number: 100 }] })
  expect(tierFor(5000, [tier!])?.bonus).toBe(20)
})
