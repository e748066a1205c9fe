/*
 * Feeds whole key sequences to the two amount rules, one character at a time from an empty amount,
 * and compares the text that is left.
 */
import { expect, it } from 'vitest'
import { typeUpTo10000, typeUpTo20000 } from './amount'

const DELETE = '<'

it.each([
  ['05', '5'],
  ['0.5', '0.5'],
  ['00', '0'],
  ['100001', '10000'],
  ['10000.5', '10000.'],
  ['12.345', '12.34'],
  ['1.2.3', '1.23'],
  ['.555', '.55'],
  ['12<', '1'],
])('a member can type an amount of up to 10000 yuan at a station: the keys %s give %s', (keys, amount) =>
  expect(type(keys, typeUpTo10000)).toBe(amount),
)

it.each([
  ['0.', ''],
  ['5.05', '5.05'],
  ['200001', '20000'],
  ['199999', '20000'],
  ['20000.5', '20000'],
  ['8.765', '8.76'],
  ['5.<', '5'],
  ['<', ''],
])('a member can type an amount of up to 20000 yuan at a station: the keys %s give %s', (keys, amount) =>
  expect(type(keys, typeUpTo20000)).toBe(amount),
)

/**
 * The rules take an empty key as delete, so "<" becomes "" here: "12<" goes through "1" and "12"
 * back to "1".
 */
const type = (keys: string, rule: typeof typeUpTo10000) =>
  [...keys].reduce((amount, key) => rule(amount, key === DELETE ? '' : key), '')
