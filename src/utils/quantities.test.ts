/*
 * Checks how the quantity helpers show zero, missing and large values.
 */
import { expect, it } from 'vitest'
import { distanceFilter, filterUnit, formatW, number, unit } from './quantities'

it('a quantity of 0 is shown as 0, a missing one as "-", and a missing distance as "0m"', () => {
  expect([number(0), number(''), number('2.345', 1)]).toEqual([0, '-', 2.4])
  expect([unit(0, 'kw'), unit(null, 'kw')]).toEqual(['0kw', '-'])
  // The arrow function keeps `map` from passing the index as `decimals`.
  expect([1.5, 2, 0, 1.23456, ''].map(value => filterUnit(value))).toEqual([
    '1.5000',
    '2.0000',
    '0.0000',
    '1.23456',
    '-',
  ])
  expect([999, '1000', 1234, undefined].map(distanceFilter)).toEqual(['999m', '1km', '1.234km', '0m'])
  // Exactly 10,000 isn't above the threshold, so it stays unshortened.
  expect([10_000, 12_345, 20_000].map(formatW)).toEqual(['10000', '1.2w', '2w'])
})
