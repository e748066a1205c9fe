/*
 * Checks how the app finds, shares, stores and forgets the member's position. The platform's
 * position functions are mocked and time is fake, so each test decides when the phone answers and
 * when a timeout strikes. Most tests start a look-up, let pending promises run with `settle`,
 * answer through `asked`, and then read the result or the store. The last two queue ready answers
 * instead.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import {
  currentPosition,
  locationAuthorization,
  requestLocationPermission,
  type LocationAuthorization,
} from '@/platform/position'
import { defaultPlace } from '@/settings'
import { setStore, useRootStore } from '@/store'
import { distanceText, findRouteStart, getLocation, memberFix } from './getLocation'

// Vitest moves this call above the imports, so `getLocation` gets the mocked functions too.
vi.mock('@/platform/position')

/** The position look-ups that the phone has received. The test answers them with `fix` or `fail`. */
let asked: { fix: (lat: number) => void; fail: () => void }[]

const authorize = (state: LocationAuthorization) => vi.mocked(locationAuthorization).mockResolvedValue(state)

// Each test starts with an empty stored position, permission granted, and look-ups that stay open
// until the test answers them. `asked` keeps them in the order in which they were made.
beforeEach(() => {
  vi.useFakeTimers()
  asked = []
  setStore('vuex_location', {})
  authorize('authorized')
  vi.mocked(currentPosition).mockImplementation(
    () => new Promise((resolve, fail) => asked.push({ fix: lat => resolve({ lat, lng: 0 }), fail })),
  )
})
afterEach(() => vi.useRealTimers())

/** Runs everything that doesn't have to wait for a timer. */
const settle = () => vi.advanceTimersByTimeAsync(0)
/**
 * A function, so that each check reads the store as it is at that moment.
 */
const stored = () => useRootStore().vuex_location

// Without `requestSystem`, a look-up needs "authorized", or "not determined" together with
// `userAction`. With it, the phone's answer decides: "denied" followed by "authorized" looks up,
// "denied" followed by "denied" doesn't.
it.each([
  ['authorized', {}, 'prompt', true],
  ['not determined', {}, 'prompt', false],
  ['not determined', { userAction: true }, 'prompt', true],
  ['denied', { userAction: true }, 'prompt', false],
  ['not determined', { requestSystem: true }, 'prompt', true],
  ['denied', { requestSystem: true }, 'authorized', true],
  ['denied', { requestSystem: true, userAction: true }, 'denied', false],
] as const)(
  'the app looks for the member’s position only if allowed to: %s, with %o, phone says "%s", looks %s',
  async (state, options, answer, looksUp) => {
    authorize(state)
    vi.mocked(requestLocationPermission).mockResolvedValue(answer)
    const location = getLocation(false, options)
    // The permission is checked asynchronously, so a look-up can't be counted before this.
    await settle()
    expect(asked).toHaveLength(looksUp ? 1 : 0)
    asked[0]?.fix(10)
    const { lat, lng } = defaultPlace
    // Without permission the promise still resolves, with the default place and a message, rather
    // than rejecting.
    expect(await location).toMatchObject(
      looksUp
        ? { lat: 10, posi: 'ok', source: 'gps' }
        : { lat, lng, posi: 'ok', source: 'default', msg: '未授权，使用默认位置' },
    )
    expect(useRootStore().vuex_home_location).toEqual(await location)
  },
)

it('the app uses the member’s last known position again, but never the default one', async () => {
  setStore('vuex_location', { lat: 1, lng: 1, posi: 'ok', source: 'gps' })
  expect(await getLocation()).toMatchObject({ lat: 1 })
  // The stored position came from the phone, so no look-up was needed.
  expect(asked).toHaveLength(0)

  // `true` asks the phone again although a position is stored.
  void getLocation(true)
  await settle()
  asked[0]!.fix(2)
  await settle()
  expect(stored()).toMatchObject({ lat: 2 })

  setStore('vuex_location', { lat: 1, lng: 1, posi: 'ok', source: 'default' })
  void getLocation()
  await settle()
  // The second look-up shows that a stored place with source "default" isn't reused.
  expect(asked).toHaveLength(2)
  // Answers the look-up so that none is left open, as callers can share a pending one.
  asked[1]!.fix(3)
  await settle()
})

it('pages that ask for the member’s position at the same time share one answer', async () => {
  // The second call demands a new position, yet it joins the look-up that is already running.
  const failures = Promise.allSettled([getLocation(), getLocation(true)])
  await settle()
  expect(asked).toHaveLength(1)
  asked[0]!.fail()
  const record = { posi: 'err', source: 'default', msg: '获取定位失败', errmsg: '' }
  expect(await failures).toEqual([
    { status: 'rejected', reason: record },
    { status: 'rejected', reason: record },
  ])
  // A failure is stored as well, so readers of the store have to look at `posi`.
  expect(stored()).toEqual(record)
})

it('a position that comes late is still used, but a late failure doesn’t replace a newer position', async () => {
  // The `catch` turns the rejection into a value that can be checked after the timeout.
  const late = getLocation(true, { duration: 30_000 }).catch(record => record)
  await vi.advanceTimersByTimeAsync(30_000)
  expect(await late).toMatchObject({ posi: 'err', msg: '获取位置信息超时30000' })
  // The caller has already got its timeout error, but the late fix still reaches the store.
  asked[0]!.fix(1)
  await settle()
  expect(stored()).toMatchObject({ lat: 1, posi: 'ok' })

  const tooLate = getLocation(true).catch(record => record)
  await vi.advanceTimersByTimeAsync(5000)
  await tooLate
  const newer = getLocation(true)
  await settle()
  asked[2]!.fix(3)
  await newer
  // Look-up 1 timed out and look-up 2 has since stored latitude 3, so this failure must not
  // overwrite it.
  asked[1]!.fail()
  await settle()
  expect(stored()).toMatchObject({ lat: 3, posi: 'ok' })
})

it('maps keep the member’s last position until the member forbids the app to know it', async () => {
  vi.mocked(currentPosition).mockResolvedValueOnce({ lat: 43, lng: 87 }).mockRejectedValueOnce(new Error())
  await getLocation(true)
  await getLocation(true).catch(() => {})
  // The failed second look-up leaves the first fix in place.
  expect(memberFix()).toEqual({ lat: 43, lng: 87 })
  expect([distanceText('3.456'), distanceText(0)]).toEqual(['3.46km', '距离未知'])
  // Withdrawn permission, unlike a failure, drops the fix; even a valid distance then reads as
  // unknown.
  authorize('denied')
  await getLocation(true)
  expect(memberFix()).toBeUndefined()
  expect(distanceText('3.456')).toBe('距离未知')
})

it('a route can start at the member’s last known position for ten minutes', async () => {
  // After the first fix every look-up fails, so later results can only come from the remembered
  // position.
  vi.mocked(currentPosition).mockResolvedValueOnce({ lat: 43, lng: 87 }).mockRejectedValue(new Error())
  expect(await findRouteStart()).toEqual({ lat: 43, lng: 87 })
  await vi.advanceTimersByTimeAsync(9 * 60_000)
  expect(await findRouteStart()).toEqual({ lat: 43, lng: 87 })
  // Nine minutes plus one make exactly ten, at which the position no longer counts.
  await vi.advanceTimersByTimeAsync(60_000)
  expect(await findRouteStart()).toBeUndefined()
})
