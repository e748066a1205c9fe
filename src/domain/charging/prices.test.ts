/*
 * Checks prices with and without a member's discount. Each row becomes a rule, which computedTime
 * turns into the period that the price functions take. A discount counts only when its start and
 * end match the period's.
 */
import { expect, it } from 'vitest'
import type { ChargingDiscount, Sent, StationRuleCost } from '@/types'
import { computedTime } from './periods'
import { memberPrice, memberServiceCharge, platformPrice } from './prices'

const at = (time: string) => `2024-01-01 ${time}`

// In the second row the discount of 0.8 exceeds the fee of 0.5, so the fee stops at 0.
it.each([
  ['08:00:00', '12:00:00', 0.8, 0.6, 0.2, { everybody: 1.4, members: 1.2, fee: 0.4 }],
  ['08:00:00', '12:00:00', 0.8, 0.5, 0.8, { everybody: 1.3, members: 0.8, fee: 0 }],
  ['22:00:00', '00:00:00', '0.12345', '0.3', '0.1', { everybody: 0.4235, members: 0.3235, fee: 0.2 }],
  ['12:00:00', '22:00:00', 0.8, 0.6, 0.2, { everybody: 1.4, members: 1.4, fee: 0.6 }],
])(
  'members pay less for charging while a discount runs: %s to %s, %s + %s less %s yuan',
  (start, end, unitPrice, serviceCharge, discount, expected) => {
    // timeOfDay reads 23:59 as 00:00, so the second discount matches the period that ends at
    // midnight.
    const sent: Sent<ChargingDiscount>[] = [
      { startTime: at('08:00:00'), endTime: at('12:00:00'), discount },
      { startTime: at('22:00:00'), endTime: at('23:59:59'), discount },
    ]
    const discounts = sent as unknown as ChargingDiscount[]
    const cost: Sent<StationRuleCost> = { startTime: at(start), endTime: at(end), unitPrice, serviceCharge }
    const period = computedTime([cost as StationRuleCost]).list[0]!
    expect({
      everybody: platformPrice(period),
      members: memberPrice(period, discounts),
      fee: memberServiceCharge(period, discounts),
    }).toEqual(expected)
  },
)
