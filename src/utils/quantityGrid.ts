import type { BuyStep } from '@/types'
import { num, type Readable } from './values'

const MOST = 99_999

function countOf(value: Readable): number {
  const count = num(value)
  return Number.isInteger(count) && count > 0 ? count : 1
}

/**
 * The quantities in which a product can be bought: from `min` in steps of `step` up to `max`, which is the last step
 * within `limit` (the stock, for instance). The fields are the props of vant's Stepper.
 */
export function quantityGrid({ minBuyNum, takeOffNum }: BuyStep, limit?: Readable) {
  const [min, step] = [countOf(minBuyNum), countOf(takeOffNum)]
  const most = Math.min(num(limit, MOST), MOST)
  const max = most <= min ? most : min + Math.floor((most - min) / step) * step
  return { min, max, step, integer: true, disableInput: step > 1 }
}

export type QuantityGrid = ReturnType<typeof quantityGrid>

/** Rounds a typed number down to a quantity that can be bought. Gives `min` if there is none, and for a fraction. */
export function onGrid(typed: Readable, { min, max, step }: QuantityGrid): number {
  const number = num(typed, NaN)
  if (!Number.isInteger(number) || number < min || max < min) return min
  return number >= max ? max : min + Math.floor((number - min) / step) * step
}
