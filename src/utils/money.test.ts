/*
 * Pins down how each money helper rounds, cuts or pads, because they differ on purpose and amounts
 * must not shift between them. The tables hold the edge cases: halves stored too low, half-typed
 * texts and values that are no number.
 */
import { describe, expect, it } from 'vitest'
import { fixedRound, fixedRoundText, formatInput, formatMoney, getPartNumber, toFixed, toPrice } from './money'

describe('an amount of money', () => {
  // Rounding goes through one decimal more: 1.2345 becomes 1.235 and then 1.24, where a single
  // step would give 1.23.
  it.each([
    [1.005, 2, 1.01],
    [1.015, 2, 1.02],
    [2.675, 2, 2.68],
    [0.125, 2, 0.13],
    [1.0449, 2, 1.05],
    [1.2345, 2, 1.24],
    [0.1445, 2, 0.14],
    [99.995, 2, 100],
    [12.5, 2, 12.5],
    [8.345, 1, 8.4],
    [12.5, 0, 13],
    [123.455, 0, 124],
    [-1.005, 2, -1.01],
    [-0.001, 2, 0],
  ])('is rounded: %d at %i decimals to %d', (value, digits, rounded) => {
    // `toBe` tells 0 from -0, so the row -0.001 fails if `fixedRound` merely negates its result.
    expect(fixedRound(value, digits)).toBe(rounded)
  })

  it('stays as it is if it is a text without a number', () => {
    expect(fixedRoundText('12.345', 2)).toBe(12.35)
    expect(fixedRoundText('1.005', 2)).toBe(1)
    expect(fixedRoundText('面议', 2)).toBe('面议')
  })
})

it.each([
  ['12.', '12.'],
  ['12.0', '12.0'],
  ['0.', '0.'],
  ['12.30', 12.3],
  ['1.005', 1.01],
  [0, 0],
  ['', 0],
  [null, 0],
  ['abc', 0],
  [NaN, 0],
])('an amount keeps its decimal point while a member is typing it: %o gives %j', (value, fixed) => {
  expect(toFixed(value)).toBe(fixed)
  // 0 digits count as not given, so two decimals are kept here too.
  expect(toFixed(value, 0)).toBe(fixed)
})

it.each([
  [12, '12.00'],
  [12.5, '12.50'],
  [1.005, '1.01'],
  [99.995, '100.00'],
  [0, '0.00'],
  [undefined, '0.00'],
  ['abc', '0.00'],
  ['12.', '12.'],
  ['12.0', '12.00'],
])('a price is shown with two decimals: %j shows %s', (value, price) => {
  expect(toPrice(value)).toBe(price)
})

it.each([
  [12.5, '12', '.50'],
  [12.345, '12', '.34'],
  ['12', '12', '.00'],
  [0, '0', '.00'],
  [undefined, '0', '.00'],
])('the yuan and the cents of a price can be shown apart: %j', (price, int, decimal) => {
  expect(getPartNumber(price, 'int')).toBe(int)
  expect(getPartNumber(price, 'decimal')).toBe(decimal)
  expect(getPartNumber(price, 'all')).toBe(int + decimal)
})

it('an amount of money is cut after the cents, and not rounded up', () => {
  // Only missing decimals are filled up, so 12.5 keeps its single one.
  expect([12.345, 12, 12.5, 0].map(formatMoney)).toEqual(['12.34', '12.00', '12.5', '0.00'])
})

// A point at the start is dropped, so ".5" gives "5". Of several points the first stays: "1..2.3"
// gives "1.23".
it.each([
  ['012.345', false, '12.34'],
  ['007', false, '07'],
  ['.5', false, '5'],
  ['1..2.3', false, '1.23'],
  ['-3a', false, '3'],
  ['-3-1.5', true, '-31.5'],
  ['abc', false, ''],
])('a typed amount keeps only its digits and two decimals: %s', (text, negative, amount) => {
  expect(formatInput(text, negative)).toBe(amount)
})
