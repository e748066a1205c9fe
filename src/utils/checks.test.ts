/*
 * Runs samples through the format checks and the test for missing values.
 */
import { expect, it } from 'vitest'
import { isExistent, verificationEmail, verificationPhone, verificationPlate } from './checks'

it('mobile numbers, e-mail addresses and car plates are refused if they are malformed', () => {
  expect(['13812345678', '138123456789', '12812345678', '+8613812345678'].map(verificationPhone)).toEqual([
    true,
    false,
    false,
    false,
  ])
  expect(['a.b+c@d-e.com.cn', 'a@b', 'a..b@c.com', 'a@b.c '].map(verificationEmail)).toEqual([
    true,
    false,
    false,
    false,
  ])
  const plates = ['新A12345', '新A1234学', '沪A1234领', '新AD12345', '新A12345F', '新A1234I', '新A123456']
  expect(plates.map(verificationPlate)).toEqual([true, true, true, true, true, false, false])
})

it('a value counts as missing if it is empty or reads "null" or "undefined"', () => {
  // Empty objects and arrays are recognised by their JSON text.
  for (const value of [undefined, null, '', 'null', 'Undefined', {}, []]) expect(isExistent(value)).toBe(null)
  for (const value of [0, false, 'a', [0]]) expect(isExistent(value)).toBe(true)
  expect(isExistent('', '-')).toBe('-')
})
