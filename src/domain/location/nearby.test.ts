/*
 * Drives position look-ups by hand and checks what requests get from them. Each look-up hangs
 * until a test calls `phone.find` or `phone.fail`, and fake timers move the clock, so the age and
 * the patience limits are exact. The first test must run before anything else calls
 * `findMemberPlace`, which waits only once per module load.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createApp, effectScope } from 'vue'
import type { Rows } from '@/api/answers'
import { currentPosition, locationAuthorization } from '@/platform/position'
import { pageKey } from '@/runtime'
import { Page } from '@/runtime/page'
import { setStore } from '@/store'
import { getLocation } from './getLocation'
import { findMemberPlace, useNearbyList } from './nearby'

vi.mock('@/platform/position')

/** Answers the latest position look-up. */
let phone: { find: (lat: number) => void; fail: () => void }

beforeEach(() => {
  vi.useFakeTimers()
  setStore('vuex_location', {})
  vi.mocked(locationAuthorization).mockResolvedValue('authorized')
  vi.mocked(currentPosition).mockImplementation(
    () => new Promise((resolve, fail) => (phone = { find: lat => resolve({ lat, lng: 87 }), fail })),
  )
})
afterEach(() => vi.useRealTimers())

/** Runs everything that doesn't have to wait for a timer. */
const settle = () => vi.advanceTimersByTimeAsync(0)
const aWhile = () => vi.advanceTimersByTimeAsync(4 * 60_000)

/**
 * The first `settle` lets the permission check pass, so that the look-up waits on `phone`. The
 * second lets the answer reach the store.
 */
async function beFound(lat: number) {
  void getLocation(true)
  await settle()
  phone.find(lat)
  await settle()
}

it('when the member’s position is old, pages use it at once while the app looks for a new one', async () => {
  const first = findMemberPlace()
  // The first call gives up waiting after 1000 ms, while the look-up itself goes on.
  await vi.advanceTimersByTimeAsync(1000)
  expect(await first).toEqual({ lat: '', lng: '' })
  phone.fail()
  await settle()

  expect(await findMemberPlace()).toEqual({ lat: '', lng: '' })
  phone.find(43)
  await settle()
  expect(await findMemberPlace()).toEqual({ lat: 43, lng: 87 })
  // One look-up failed and one found 43. The third call had a fresh position and needed none.
  expect(currentPosition).toHaveBeenCalledTimes(2)

  // Four minutes exceed the three after which a position is outdated.
  await aWhile()
  expect(await findMemberPlace()).toEqual({ lat: 43, lng: 87 })
  phone.find(38)
  await settle()
  expect(await findMemberPlace()).toEqual({ lat: 38, lng: 87 })

  await aWhile()
  await findMemberPlace()
  phone.fail()
  await settle()
  expect(await findMemberPlace()).toEqual({ lat: 38, lng: 87 })
})

it('a list of places nearby is sorted anew when the member has moved, unless they have scrolled down', async () => {
  const requests: string[] = []
  const page = new Page('pagesLz/servicearea/chargingList', {})
  const app = createApp({}).provide(pageKey, page)
  const list = effectScope().run(() =>
    app.runWithContext(() =>
      useNearbyList(async ({ page, lat }): Promise<Rows<number>> => {
        requests.push(`page ${page} at ${lat}`)
        return { rows: [page], more: true }
      }),
    ),
  )!
  const newRequests = async () => {
    await settle()
    return requests.splice(0)
  }

  await beFound(43)
  page.show()
  page.load()
  expect(await newRequests()).toEqual(['page 1 at 43'])
  await beFound(42)
  expect(await newRequests()).toEqual(['page 1 at 42'])

  page.scrollTop = 500
  await beFound(41)
  // Page 2 reuses the position of page 1, so that all rows measure from 42 although the member is
  // at 41.
  void list.more()
  expect(await newRequests()).toEqual(['page 2 at 42'])

  // Nothing may be awaited between these two lines: back at the top of a visible page, the list
  // would reload for 41.
  page.scrollTop = 0
  page.hide()
  await beFound(40)
  expect(await newRequests()).toEqual([])
  page.show()
  expect(await newRequests()).toEqual(['page 1 at 40'])
})
