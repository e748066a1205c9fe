/*
 * Checks how the wish for a newly written address ends or lives on when a list of addresses
 * arrives. The wish is kept in local storage, hence the clearing before each test.
 */
import { beforeEach, expect, test } from 'vitest'
import { findWanted, wantAddress, wantedAddress } from './delivery'

const home = { addressId: 1 }

beforeEach(() => localStorage.clear())

test.each([
  ['has been written where nothing is sent', [home, { addressId: 2, deliver: false }]],
  ['is gone', [home]],
])('an address that %s isn’t taken for the next one that is written', (_, addresses) => {
  // Address 1 was there before, so it can't be the new one.
  wantAddress({ known: [1], since: 1 })
  expect(findWanted(addresses, wantedAddress()!)).toBeUndefined()
  expect(wantedAddress()).toBeUndefined()
})

test('an address that has just been written is still awaited by an empty list', () => {
  wantAddress({ known: [], since: 1 })
  expect(findWanted([], wantedAddress()!)).toBeUndefined()
  expect(findWanted([home], wantedAddress()!)).toBe(home)
  expect(wantedAddress()).toMatchObject({ id: 1 })
})
