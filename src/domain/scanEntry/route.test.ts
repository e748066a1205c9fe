/*
 * Wraps page paths in made-up printed codes and checks the address that `scannedPage` gives, or
 * undefined where the app may not open the path.
 */
import { expect, test } from 'vitest'
import { scannedPage } from './route'

/**
 * Base64url without padding: `atob` accepts text whose `=` signs are missing, but not `-` and `_`,
 * so `scannedPage` turns these back first.
 */
const printed = (path: string) =>
  `https://code.example/q/${btoa(path).replaceAll('+', '-').replaceAll('/', '_').replaceAll('=', '')}`

// `abcde` is one character longer than a multiple of four, so `atob` throws and the path counts as
// empty.
test.each([
  ['a shop menu', printed('/pagesShop/menu/index?id=5'), '/pagesShop/menu/index?id=5&type=1'],
  ['a page without a query', printed('/pages/mine/index'), '/pages/mine/index?type=1'],
  [
    'an encoded address',
    encodeURIComponent(printed('/pagesShop/menu/index?id=5')),
    '/pagesShop/menu/index?id=5&type=1',
  ],
  ['a start page', printed('/pages/redirect/index?path=x'), undefined],
  ['a session', printed('/pagesShop/menu/index?id=5&token=x'), undefined],
  ['a session of the pay pages', printed('/pagesShop/payment/apppay?appToken=x'), undefined],
  ['no page of the app', printed('/pages/user/index'), undefined],
  ['a segment of impossible length', 'https://code.example/abcde', undefined],
  ['nothing', '', undefined],
])('a printed code opens only pages of the app, and never with somebody’s session: a code with %s', (_, q, page) => {
  expect(scannedPage(q)).toBe(page)
})
