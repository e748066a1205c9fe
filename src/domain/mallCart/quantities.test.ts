/*
 * Checks the grid of quantities that can be bought, made from a smallest number, a step and the
 * stock, and how typed input is moved onto it.
 */
import { expect, test } from 'vitest'
import type { BuyStep } from '@/types'
import { onGrid, quantityGrid } from './quantities'

const grid = (minBuyNum: unknown, takeOffNum: unknown, limit?: number) =>
  quantityGrid({ minBuyNum, takeOffNum } as BuyStep, limit)

// With 2, 3 and 10, the numbers are 2, 5 and 8, so the maximum is 8, not 10.
test.each([
  [2, 3, 10, { min: 2, step: 3, max: 8 }],
  ['3', 'x', 3, { min: 3, step: 1, max: 3 }],
  [-2, 2.5, 100_000, { min: 1, step: 1, max: 99_999 }],
  [5, 1, 3, { min: 5, step: 1, max: 3 }],
  [1, 1, 0, { min: 1, step: 1, max: 0 }],
  [undefined, 0, undefined, { min: 1, step: 1, max: 99_999 }],
])(
  'a member can choose only numbers that the shop sells: at least %s, in steps of %s, %s in stock',
  (min, step, limit, limits) => expect(grid(min, step, limit)).toMatchObject(limits),
)

test.each([
  ['7', 5],
  [9, 8],
  [1, 2],
  [4, 2],
  ['4.5', 2],
  ['', 2],
])('a typed number of pieces is changed to one that the shop sells: "%s" counts as %i', (typed, number) =>
  expect(onGrid(typed, grid(2, 3, 10))).toBe(number),
)
