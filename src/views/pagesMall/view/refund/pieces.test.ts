/*
 * Checks that the number bought is the maximum of a return, and also its minimum where the shop's
 * is larger: 3 replaces 5.
 */
import { expect, test } from 'vitest'
import type { BuyStep } from '@/types'
import { returnGrid } from './pieces'

test.each([
  ['even a number that the shop doesn’t sell', 2, 2, 7, { min: 2, max: 7 }],
  ['even if the shop now sells only larger numbers', 5, 1, 3, { min: 3, max: 3 }],
])(
  'a member can return any number of the pieces that they have bought: %s',
  (_, minBuyNum, takeOffNum, bought, limits) =>
    expect(returnGrid({ minBuyNum, takeOffNum } as unknown as BuyStep, bought)).toMatchObject(limits),
)
