/*
 * Tests where `openPayAddress` sends an address, by noting calls to `window.open` and clicks on
 * links.
 */
import { expect, test, vi } from 'vitest'
import { openPayAddress } from './payment'

vi.mock('@/settings', async original => ({ ...(await original<object>()), realPayments: true }))

// `openOutside` alone would also pass on `http:` and `weixin:` addresses, so these rows hold
// payments to a narrower rule.
test.each([
  ['https://pay.example/a', 'browser'],
  ['alipays://platformapi/startapp?a=1', 'phone'],
  ['alipay://platformapi', 'phone'],
  ['http://pay.example', undefined],
  ['weixin://dl/business', undefined],
  ['intent://pay', undefined],
  ['javascript:alert(1)', undefined],
  ['/pages/home/index', undefined],
  ['', undefined],
])('a payment opens only at a secure web address or in Alipay: "%s" opens in: %s', async (address, target) => {
  const opened: string[] = []
  // Must return a window: without one, `openPage` would ask the member first and wait for the
  // reply.
  vi.spyOn(window, 'open').mockImplementation(() => (opened.push('browser'), window))
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(() => void opened.push('phone'))
  await openPayAddress(address).catch(() => {})
  expect(opened).toEqual(target ? [target] : [])
})
