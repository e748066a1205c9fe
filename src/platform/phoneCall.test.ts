/*
 * Checks which `tel:` address a free-form phone text leads to; the mocked `openOutside` records
 * it, so the test opens no dialler.
 */
import { expect, test, vi } from 'vitest'
import { openOutside } from './outside'
import { makePhoneCall } from './phoneCall'

vi.mock('./outside', () => ({ openOutside: vi.fn() }))

test.each([
  ['(0991)3838123', '09913838123'],
  ['（0991） 3838123', '09913838123'],
  ['0991-3838123(24小时)', '09913838123'],
  ['+86 991 3838123、3838124', '+869913838123'],
])('a tap on a phone number calls the first number in the text: %s dials %s', async (text, dialled) => {
  await makePhoneCall(text)
  expect(openOutside).toHaveBeenLastCalledWith(`tel:${dialled}`)
})
