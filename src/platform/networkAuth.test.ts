/*
 * Checks how the app tells a closed network from other trouble, and how long it waits for the
 * network to open. `http` is mocked, so the probe fails with the code that a test picks. The clock
 * is fake too, so the waiting takes no real time.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { http, type HttpFailure } from './http'
import { checkNetworkAuthStatus, waitForNetworkReady } from './networkAuth'

vi.mock('./http')

const phone = (name: 'iPhone' | 'Android') => vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(name)
const online = (is: boolean) => vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(is)
const probeFails = (errCode: number, errMsg = '') =>
  vi.mocked(http).mockRejectedValue({ errCode, errMsg } satisfies HttpFailure)

beforeEach(() => {
  vi.useFakeTimers()
  // While the phone is online, `checkNetworkAuthStatus` gives true without the probe, and the
  // codes would go untested.
  online(false)
})
afterEach(() => vi.useRealTimers())

it.each([
  ['iPhone', -1009, '', false],
  ['iPhone', 0, 'request:fail -1009', false],
  ['iPhone', -1, '', true],
  ['Android', -1, '', false],
  ['Android', -2, '', false],
  ['Android', 5, 'request:fail timeout', true],
] as const)(
  'the app notices when the phone doesn’t let it use the network: %s, code %i %s',
  async (name, code, message, allowed) => {
    phone(name)
    probeFails(code, message)
    expect(await checkNetworkAuthStatus()).toBe(allowed)
  },
)

it('the app stops waiting for the network after the time that it was given', async () => {
  phone('iPhone')
  probeFails(-1009)
  const settled = vi.fn()
  void waitForNetworkReady({ maxWait: 5000, interval: 500 }).then(settled)
  await vi.advanceTimersByTimeAsync(4999)
  expect(settled).not.toHaveBeenCalled()
  // Checks run every 500 ms. The one at 4500 still finds time left; this last millisecond brings
  // the one at 5000, which gives up.
  await vi.advanceTimersByTimeAsync(1)
  expect(settled).toHaveBeenCalledWith(false)
})

it('the app goes on as soon as the phone has a connection', async () => {
  phone('Android')
  probeFails(-1)
  // The next regular check is a minute away, so only the `online` event can bring the answer in
  // this test.
  const ready = waitForNetworkReady({ interval: 60_000 })
  await vi.advanceTimersByTimeAsync(100)
  online(true)
  window.dispatchEvent(new Event('online'))
  expect(await ready).toBe(true)
  expect(vi.getTimerCount()).toBe(0)
})
