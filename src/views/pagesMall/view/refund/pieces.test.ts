import { expect, test } from 'vitest'
import type { BuyStep } from '@/types'
import { returnGrid } from './pieces'

test.each([
  ['all of them, also between the steps', 2, 2, 7, { min: 2, max: 7 }],
  ['never more than there are', 5, 1, 3, { min: 3, max: 3 }],
])('%s can go back', (_, minBuyNum, takeOffNum, bought, limits) =>
  expect(returnGrid({ minBuyNum, takeOffNum } as unknown as BuyStep, bought)).toMatchObject(limits),
)
