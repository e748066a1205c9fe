import { expect, test, vi } from 'vitest'

/** A start of the app on an iPhone before iOS 16, whose browser can't be asked for permissions. */
async function start(refuses = false) {
  vi.resetModules()
  const getCurrentPosition = (tell: (place: unknown) => void, fail: (error: object) => void) =>
    refuses ? fail({ code: 1, PERMISSION_DENIED: 1 }) : tell({ coords: { latitude: 43.8, longitude: 87.6 } })
  vi.stubGlobal('navigator', { geolocation: { getCurrentPosition } })
  vi.stubGlobal('isSecureContext', true)
  return import('./position')
}

test('the app remembers for its next start whether it may know the member’s position', async () => {
  const first = await start()
  expect(await first.locationAuthorization()).toBe('not determined')
  await first.currentPosition()
  const second = await start(true)
  expect(await second.locationAuthorization()).toBe('authorized')
  await second.currentPosition().catch(() => {})
  expect(await second.locationAuthorization()).toBe('denied')
  expect(await (await start()).locationAuthorization()).toBe('not determined')
  vi.unstubAllGlobals()
})
