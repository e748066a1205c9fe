/*
 * Runs the position module against a faked browser. Each `start` stubs the geolocation and imports
 * a fresh copy, so what one start learns reaches the next only through storage, and the order of
 * the starts matters.
 */
import { expect, test, vi } from 'vitest'

/** A start of the app on a phone whose browser doesn't say that it may know the position. */
async function start(permissions: object | undefined, refuses = false) {
  // Otherwise `import` would give the module that is already loaded, with the permission it still
  // holds in memory.
  vi.resetModules()
  const getCurrentPosition = (tell: (place: unknown) => void, fail: (error: object) => void) =>
    refuses ? fail({ code: 1, PERMISSION_DENIED: 1 }) : tell({ coords: { latitude: 43.8, longitude: 87.6 } })
  vi.stubGlobal('navigator', { permissions, geolocation: { getCurrentPosition } })
  vi.stubGlobal('isSecureContext', true)
  return import('./position')
}

test.each([
  ['can’t be asked', undefined, 'denied'],
  ['forgets it', { query: async () => ({ state: 'prompt' }) }, 'not determined'],
])('the app remembers whether it may know the member’s position if the browser %s', async (_, permissions, denied) => {
  const first = await start(permissions)
  expect(await first.locationAuthorization()).toBe('not determined')
  await first.currentPosition()
  const second = await start(permissions, true)
  expect(await second.locationAuthorization()).toBe('authorized')
  await second.currentPosition().catch(() => {})
  // After the refusal, `shown` is 'denied'. It is the answer only if the query throws; a browser
  // that says 'prompt' gives 'not determined'.
  expect(await second.locationAuthorization()).toBe(denied)
  expect(await (await start(permissions)).locationAuthorization()).toBe('not determined')
  vi.unstubAllGlobals()
})

test('while the phone reports each move, the app knows the position without another look-up', async () => {
  const { currentPosition, watchPosition } = await start(undefined, true)
  let report!: (place: unknown) => void
  let lose!: () => void
  const watch = (tell: typeof report, fail: typeof lose) => void ([report, lose] = [tell, fail])
  Object.assign(navigator.geolocation, { watchPosition: watch, clearWatch() {} })
  const stop = watchPosition(
    () => {},
    () => {},
  )
  // With no report yet, `currentPosition` falls back on `getCurrentPosition`, which refuses here.
  // So a later success can only come from the watch.
  await expect(currentPosition()).rejects.toThrow()
  report({ coords: { latitude: 43.8, longitude: 87.6 } })
  expect(await currentPosition()).toEqual({ lat: expect.closeTo(43.8, 1), lng: expect.closeTo(87.6, 1) })
  lose()
  await expect(currentPosition()).rejects.toThrow()
  report({ coords: { latitude: 43.8, longitude: 87.6 } })
  stop()
  await expect(currentPosition()).rejects.toThrow()
  vi.unstubAllGlobals()
})
